/** Form encoding, with "+" for a blank. Null and undefined are left out. */
export const objectToQueryString = (record: object) =>
  new URLSearchParams(
    Object.entries(record)
      .filter(([, value]) => (value ?? null) !== null)
      .map(([name, value]) => [name, String(value)]),
  ).toString()

/** Percent encoding, with "%20" for a blank. Null, lists and records are written as JSON; undefined is left out. */
export const buildQueryString = (record: object) =>
  Object.entries(record)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => [name, typeof value === 'object' ? JSON.stringify(value) : String(value)])
    .map((pair) => pair.map(encodeURIComponent).join('='))
    .join('&')
