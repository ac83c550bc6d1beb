import { escapeRegExp } from '@/utils/escapeRegExp'

export const MAX_TEXT_LENGTH = 500

/** A mention ("@name ") or a topic ("#name# ") in a text being written; its range includes the blank. */
export interface Token {
  kind: 'mention' | 'topic'
  name: string
  start: number
  end: number
}

export interface Edit {
  text: string
  caret: number
}

export const NAME = String.raw`[\w\u4e00-\u9fa5-]+`

/** Known names come first, the longest in front, since they may hold blanks, signs or emoji. */
export const anyName = (known: string[], other = NAME) =>
  [
    ...known
      .filter(Boolean)
      .sort((a, b) => b.length - a.length)
      .map(escapeRegExp),
    other,
  ].join('|')

/** A name that is still being typed has no blank yet, and so is no token. */
function findTokens(text: string, knownNames: string[] = []) {
  const name = anyName(knownNames)
  return [...text.matchAll(new RegExp(String.raw`@(${name})\s|#(${name})#\s?`, 'g'))].map(
    ({ 0: whole, 1: mention, 2: topic, index }): Token => ({
      kind: mention ? 'mention' : 'topic',
      name: mention ?? topic!,
      start: index,
      end: index + whole.length,
    }),
  )
}

/** The text cut at its tokens, for drawing. */
export function tokenRuns(text: string, knownNames?: string[]) {
  let position = 0
  const runs = findTokens(text, knownNames).flatMap(({ kind, start, end }) => {
    const before = text.slice(position, start)
    position = end
    return [{ text: before }, { text: text.slice(start, end), mark: kind }]
  })
  return [...runs, { text: text.slice(position) }].filter((run) => run.text)
}

/** Widens a deletion to the whole of every token that it touches; any other edit stays as it is. */
export function deleteWholeTokens(previous: string, edit: Edit, knownNames?: string[]) {
  const from = edit.caret
  const to = from + previous.length - edit.text.length
  const isDeletion = to > from && previous.slice(0, from) + previous.slice(to) === edit.text
  const deleted = isDeletion
    ? findTokens(previous, knownNames).filter(({ start, end }) => start < to && end > from)
    : []
  if (!deleted.length) return { ...edit, deleted }
  const caret = Math.min(from, deleted[0]!.start)
  return { text: previous.slice(0, caret) + previous.slice(Math.max(to, deleted.at(-1)!.end)), caret, deleted }
}

/** Never ends in half an emoji. */
export const cutToLimit = (text: string) => text.slice(0, MAX_TEXT_LENGTH).replace(/[\ud800-\udbff]$/, '')

/** Uses an "@" that was just typed. */
export function withMention({ text, caret }: Edit, name: string): Edit {
  const before = `${text.slice(0, caret).replace(/@$/, '')}@${name} `
  return { text: before + text.slice(caret), caret: before.length }
}
