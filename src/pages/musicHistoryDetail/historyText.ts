interface Run {
  text: string
  term: boolean
  year: boolean
}

export interface Line {
  heading: boolean
  /** A quotation is a block of its own within its line. */
  parts: { quote: boolean; runs: Run[] }[]
}

interface Span {
  start: number
  end: number
}

/** Parses text into paragraphs, lines and marked runs. It never produces HTML. */
export function formatRichTextContent(textContent: string): Line[][] {
  const text = textContent.replaceAll('\r\n', '\n')
  const quotes = passages(text, /"[^"]+"/g)
  const terms = passages(text, /【[^】]+】/g)
  const years = passages(text, /\d{4}年?/g)

  const runsOf = (part: Span) =>
    cut(part, terms).flatMap((term) =>
      cut(term, years).map((run) => ({ text: text.slice(run.start, run.end), term: term.marked, year: run.marked })),
    )
  const lineOf = (line: Span) => ({
    heading: /^\d+[.、\s]+./.test(text.slice(line.start, line.end)),
    parts: cut(line, quotes).map((part) => ({ quote: part.marked, runs: runsOf(part) })),
  })

  return passages(text, /[^\n]+(\n[^\n]+)*/g).map(({ start, end }) =>
    passages(text.slice(start, end), /[^\n]+/g).map((line) =>
      lineOf({ start: start + line.start, end: start + line.end }),
    ),
  )
}

const passages = (text: string, pattern: RegExp): Span[] =>
  Array.from(text.matchAll(pattern), ({ 0: { length }, index }) => ({ start: index, end: index + length }))

/** Splits a span at the boundaries of the marks that overlap it. */
function cut({ start, end }: Span, marks: Span[]) {
  const pieces: (Span & { marked: boolean })[] = []
  let at = start
  for (const mark of marks) {
    const from = Math.max(mark.start, at)
    const to = Math.min(mark.end, end)
    if (from >= to) continue
    if (from > at) pieces.push({ start: at, end: from, marked: false })
    pieces.push({ start: from, end: to, marked: true })
    at = to
  }
  if (at < end) pieces.push({ start: at, end, marked: false })
  return pieces
}
