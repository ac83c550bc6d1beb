/**
 * Supplies random ids, numbers, dates, picks and image addresses for the sample data, with the
 * image hosts taken from the environment.
 */
const env = import.meta.env

export const generateId = (prefix = '') => prefix + Math.random().toString(36).slice(2, 11)

/**
 * Both ends are included: 0 and 2 give 0, 1 or 2.
 */
export const randomNumber = (min: number, max: number) => min + Math.floor(Math.random() * (max - min + 1))

export const randomDate = (start: Date, end: Date) => new Date(+start + Math.random() * (+end - +start))

/**
 * The list must not be empty; the assertion would hide an undefined result.
 */
export const randomPick = <T>(list: readonly T[]) => list[randomNumber(0, list.length - 1)]!

export function mockImageUrl(width = 200, height = 200, kind = '') {
  const portrait = `${env.VITE_MOCK_PORTRAITS ?? ''}/api/portraits/${randomPick(['men', 'women'])}/${randomNumber(0, 99)}.jpg`
  const product = `${env.VITE_MOCK_PICTURES ?? ''}/${width}/${height}?random=${randomNumber(0, 999)}`
  const frame = `${env.VITE_MOCK_PHOTOS ?? ''}/random/${width}x${height}`
  // A kind without an entry here, such as the default, gets one of the three at random.
  return { avatar: portrait, item: portrait, product, frame }[kind] ?? randomPick([portrait, product, frame])
}
