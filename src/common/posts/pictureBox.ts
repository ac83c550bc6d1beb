/** In percent of the card's width, and the width divided by the height. */
export const pictureBoxes = {
  'ratio-1x1': { width: '65%', aspectRatio: 1 },
  'ratio-16x9': { width: '80%', aspectRatio: 16 / 9 },
  'ratio-4x3': { width: '80%', aspectRatio: 4 / 3 },
  'ratio-9x16': { width: '65%', aspectRatio: 0.7 },
  'ratio-3x4': { width: '80%', aspectRatio: 1.28 },
  'ratio-default': { width: '80%', aspectRatio: 1.28 },
}

/** Reads the size at the end of a picture's name, so that its place is reserved before it loads. */
export function aspectRatioOf(address: string) {
  const [, width, height] = /(\d+)-(\d+)\.\w+(?:\?.*)?$/.exec(address) ?? []
  const ratio = Number(width) / Number(height)
  return ratio && Number.isFinite(ratio) ? ratio : undefined
}

export function getSingleRatioClass(address: string): keyof typeof pictureBoxes {
  const ratio = aspectRatioOf(address)
  if (!ratio) return 'ratio-default'
  if (ratio >= 0.95 && ratio <= 1.05) return 'ratio-1x1'
  if (ratio >= 1.55) return 'ratio-16x9'
  if (ratio >= 1.2) return 'ratio-4x3'
  if (ratio <= 0.65) return 'ratio-9x16'
  return ratio <= 0.85 ? 'ratio-3x4' : 'ratio-default'
}
