/** Whole lines of a text that arrives in pieces, wherever the pieces cut lines and characters. */
async function* readLines(chunks: AsyncIterable<Uint8Array>) {
  const decoder = new TextDecoder()
  let rest = ''
  for await (const chunk of chunks) {
    const lines = (rest + decoder.decode(chunk, { stream: true })).split('\n')
    rest = lines.pop()!
    yield* lines
  }
  yield rest + decoder.decode()
}

interface AnswerRecord {
  message?: { content?: string }
  response?: string
}

/** The pieces of a language model's answer: one JSON object a line, some of them without text. */
export async function* readAnswer(chunks: AsyncIterable<Uint8Array>) {
  for await (const line of readLines(chunks)) {
    if (!line.trim()) continue
    try {
      const record = JSON.parse(line) as AnswerRecord | null
      const text = record?.message?.content ?? record?.response
      if (typeof text === 'string' && text) yield text
    } catch (error) {
      console.error('Parse chunk error:', error)
    }
  }
}
