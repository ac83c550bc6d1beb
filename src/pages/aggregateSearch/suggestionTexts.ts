const MAX_SHOWN = 20

const entities = { '&nbsp;': ' ', '&lt;': '<', '&gt;': '>', '&amp;': '&', '&quot;': '"', '&#39;': "'", '&apos;': "'" }

/** One line of plain text from a suggestion that may carry markup. */
export const cleanText = (text: unknown) =>
  Object.entries(entities)
    .reduce(
      (rest, [entity, character]) => rest.replaceAll(entity, character),
      typeof text === 'string' ? text.replace(/<[^>]*>/g, '') : '',
    )
    .replace(/\s+/g, ' ')
    .trim()

export function limitText(text: string) {
  const letters = [...text]
  return letters.length > MAX_SHOWN ? `${letters.slice(0, MAX_SHOWN).join('').trim()}...` : text
}
