export const letters = ['A', 'B', 'C', 'D'] as const
export type Letter = (typeof letters)[number]

export interface AiQuestion {
  question: string
  /** Only the letters that were found. */
  options: Partial<Record<Letter, string>>
  /** Empty if the response has no recognisable answer. */
  correct_answer: Letter | ''
  explanation: string
}

type Raw = Record<string, unknown>

const isRecord = (value: unknown): value is Raw => typeof value === 'object' && value !== null && !Array.isArray(value)
const textOf = (value: unknown) => (value === undefined || value === null ? '' : String(value))
const isFilled = (value: unknown) => textOf(value).trim() !== ''

/** The first non-empty field among `names`, matched case-insensitively. */
function find(raw: Raw, names: string[]) {
  const fields = new Map(Object.entries(raw).map(([name, value]) => [name.toLowerCase(), value]))
  return names.map((name) => fields.get(name)).find(isFilled)
}

const optionNames = (letter: string, index: number) => {
  const number = index + 1
  return [
    letter,
    `option${letter}`,
    `option_${letter}`,
    `option${number}`,
    String(number),
    `choice${letter}`,
    `choice${number}`,
    `answer${letter}`,
    `answer_${letter}`,
  ]
}

const lettered = (values: unknown[]): AiQuestion['options'] =>
  Object.fromEntries(
    letters.map((letter, index) => [letter, textOf(values[index])] as const).filter(([, option]) => isFilled(option)),
  )

/** The options come as a list, as a record, or as fields of the question itself. */
function optionsOf(raw: Raw) {
  const { options } = raw
  if (Array.isArray(options) && options.length) return lettered(options)
  if (isRecord(options)) {
    const byLetter = lettered(letters.map((letter) => find(options, [letter.toLowerCase()])))
    return Object.keys(byLetter).length ? byLetter : lettered(Object.values(options))
  }
  return lettered(letters.map((letter, index) => find(raw, optionNames(letter.toLowerCase(), index))))
}

/** The correct answer comes as a number from 1 to 4, a letter, or an option's text. */
function answerOf(raw: Raw, options: AiQuestion['options']): AiQuestion['correct_answer'] {
  const answer = find(raw, ['correct_answer', 'correctanswer', 'answer', 'correct', 'rightanswer'])
  if (typeof answer === 'number') return letters[Math.min(Math.max(Math.trunc(answer), 1), 4) - 1]!
  const text = textOf(answer).trim()
  return (
    letters.find((letter) => letter === text.toUpperCase()) ??
    letters.find((letter) => text && options[letter]?.trim() === text) ??
    ''
  )
}

/** Generated questions come in many shapes. */
export function normalizeQuestion(value: unknown): AiQuestion {
  const raw = isRecord(value) ? value : {}
  const options = optionsOf(raw)
  return {
    question: textOf(find(raw, ['question', 'content', 'contentsummary', 'title', 'questiontext', 'text'])),
    options,
    correct_answer: answerOf(raw, options),
    explanation: textOf(find(raw, ['explanation', 'analysis', 'explain', 'remark', 'notes'])),
  }
}
