/** Splits a byte stream into lines, also when a chunk ends inside a line or a character. */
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

/** Yields the text fragments of a language model's newline-delimited JSON response. */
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
