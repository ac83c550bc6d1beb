/** The address that the text is; undefined for any other text. Phones of 2023 don't know `URL.canParse` yet. */
export function parseUrl(text: string) {
  try {
    return new URL(text)
  } catch {
    return undefined
  }
}
