const PRELOAD_RADIUS = 5
const KEEP_RADIUS = 7

/** The pages to ask for, in order: the centre, then outwards, the later page of each distance first. */
export function pagesAround(centre: number, totalPages: number) {
  const neighbours = Array.from({ length: PRELOAD_RADIUS }, (_, step) => [centre + step + 1, centre - step - 1])
  return [centre, ...neighbours.flat()].filter((index) => index >= 0 && index < totalPages)
}

export const isFarFrom = (centre: number, pageIndex: number) => Math.abs(pageIndex - centre) > KEEP_RADIUS
