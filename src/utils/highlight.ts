import { escapeRegExp } from './escapeRegExp'

const patternOf = (keyword: string) => new RegExp(`(${escapeRegExp(keyword)})`, 'i')

function rangeAroundMatch(text: string, keyword: string, limit: number) {
  const match = patternOf(keyword).exec(text)
  if (!match) return undefined
  const start = [...text.slice(0, match.index)].length
  const length = [...match[0]].length
  const half = Math.floor((limit - length) / 2)
  return [Math.max(0, start - half), start + length + half] as const
}

/**
 * Runs for `TextRuns`, with the keyword's matches marked as "match". Of a text over the limit only its start is kept,
 * or what surrounds the first match.
 */
export function highlightText(text: string, keyword: string, limit = Infinity, keep: 'start' | 'match' = 'start') {
  const letters = [...text]
  const followsMatch = keep === 'match' && keyword && letters.length > limit
  const [start, end] = (followsMatch && rangeAroundMatch(text, keyword, limit)) || [0, limit]
  const shown = letters.slice(start, end).join('')
  const runs: { text: string; mark?: 'match' }[] = [
    { text: start > 0 ? '...' : '' },
    ...(keyword ? shown.split(patternOf(keyword)) : [shown]).map((text, place) =>
      place % 2 ? { text, mark: 'match' as const } : { text },
    ),
    { text: end < letters.length ? '...' : '' },
  ]
  return runs.filter((run) => run.text)
}
