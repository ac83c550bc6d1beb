import { words } from '@/static/data/sensitive_words.json'

const patterns = words.map((word) => ({ pattern: new RegExp(word, 'gi'), mask: '*'.repeat(word.length) }))

/** Puts an asterisk for each character of a listed word. */
export const maskSensitiveWords = (text: string) =>
  patterns.reduce((masked, { pattern, mask }) => masked.replace(pattern, mask), text)
