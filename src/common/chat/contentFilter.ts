import { words } from '@/static/data/sensitive_words.json'
import { escapeRegExp } from '@/utils/escapeRegExp'

/** By word, in the order in which they are masked. */
const patterns = new Map<string, RegExp>()

export function addWords(added: string[]) {
  for (const word of added) if (word.trim()) patterns.set(word, new RegExp(escapeRegExp(word), 'gi'))
}

export const clearWords = () => patterns.clear()

/** Puts an asterisk for each character of a listed word. */
export const maskSensitiveWords = (text: string) =>
  [...patterns].reduce((masked, [word, pattern]) => masked.replace(pattern, '*'.repeat(word.length)), text)

export const containsSensitiveWords = (text: string) => maskSensitiveWords(text) !== text

addWords(words)
