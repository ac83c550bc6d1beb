const PRELOAD_RADIUS = 5
const KEEP_RADIUS = 7

/** The pages to ask for next, from the centre outwards, the later page of each distance first. */
export const neighboursOf = (centre: number, totalPages: number) =>
  Array.from({ length: PRELOAD_RADIUS }, (_, step) => [centre + step + 1, centre - step - 1])
    .flat()
    .filter((index) => index >= 0 && index < totalPages)

export const isFarFrom = (centre: number, pageIndex: number) => Math.abs(pageIndex - centre) > KEEP_RADIUS
