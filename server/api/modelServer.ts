/*
 * Answers chat and generate requests with a stream of JSON lines. `answerFor` takes the question
 * from the last message, and `spoken` cuts the answer into pieces; the two endpoints differ only
 * in the record wrapped around each piece.
 */
import { setTimeout as wait } from 'node:timers/promises'
import { answerTo } from '../chat/answer'
import { file, open, type Endpoints } from '../kernel/endpoint'

type Part = { type: 'text'; text: string } | { type: 'image_url' }

interface Message {
  role: string
  content: string | Part[]
}

const lettersAtOnce = 4
const pause = 20

function answerFor(body: unknown) {
  // A body without messages counts as an empty question.
  const question = (body as { messages?: Message[] } | undefined)?.messages?.at(-1)?.content ?? ''
  if (typeof question === 'string') return answerTo(question)
  return answerTo(
    question.map((part) => (part.type === 'text' ? part.text : '')).join(''),
    question.some(({ type }) => type === 'image_url'),
  )
}

/** One JSON object a line, a few letters each, as a model speaks. */
async function* spoken(answer: string, record: (text: string) => object) {
  // Spreading splits by code point, so a character made of two UTF-16 units is not torn apart
  // between lines.
  const letters = [...answer]
  // An answer of 10 letters goes out as 4, 4 and 2, followed by the closing line.
  for (let at = 0; at < letters.length; at += lettersAtOnce) {
    yield `${JSON.stringify({ ...record(letters.slice(at, at + lettersAtOnce).join('')), done: false })}\n`
    await wait(pause)
  }
  yield `${JSON.stringify({ ...record(''), done: true })}\n`
}

const lines = 'application/x-ndjson; charset=utf-8'

/** Stands in for the language-model server of the phone. */
export default {
  'GET /api/tags': open(() => ({ models: [{ name: 'qwen2.5' }] })),
  'POST /api/chat': open(({ body }) =>
    file(
      lines,
      spoken(answerFor(body), (content) => ({ message: { role: 'assistant', content } })),
    ),
  ),
  'POST /api/generate': open(({ body }) =>
    file(
      lines,
      spoken(answerFor(body), (response) => ({ response })),
    ),
  ),
} satisfies Endpoints
