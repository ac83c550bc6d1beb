import subsetFont from 'subset-font'

/** The style rule of a font that holds these characters only, given as hexadecimal codes. */
export async function fontFace(family: string, file: Buffer, codes: string[]) {
  const text = String.fromCodePoint(...codes.map((code) => parseInt(code, 16)))
  const subset = await subsetFont(file, text, { targetFormat: 'woff2' })
  const range = codes.map((code) => `U+${code}`).join()
  return `@font-face{font-family:${family};font-display:block;unicode-range:${range};src:url(data:font/woff2;base64,${subset.toString('base64')})}`
}
