/*
 * Offers the prepared answers over chat routes that behave like a streaming model server.
 * answerFor takes the last message and answerTo finds the whole reply at once; streamed then hands
 * it out in small pieces. The two POST routes differ only in the record that wraps each piece.
 */
import { setTimeout as wait } from 'node:timers/promises'
import contract from '@contract/assistant'
import { file, implement, type Call } from '../../kernel/endpoint'
import { answerTo } from './answer'

type Fields = Call<(typeof contract)['POST /api/chat']>['fields']

const lettersAtOnce = 4
const pause = 20

/** What a question is about stands near its beginning. */
const MAX_READ = 5000

function answerFor({ messages }: Fields) {
  const question = messages.at(-1)?.content ?? ''
  if (typeof question === 'string') return answerTo(question.slice(0, MAX_READ))
  return answerTo(
    question
      .map((part) => part.text)
      .join('')
      .slice(0, MAX_READ),
    question.some(({ type }) => type === 'image_url'),
  )
}

/** One JSON object a line, a few letters each, as a model speaks. */
async function* streamed(answer: string, record: (text: string) => object) {
  // Spreading splits by code point, so a character made of two UTF-16 units is not cut. Ten
  // characters go out as 4, 4 and 2.
  const letters = [...answer]
  for (let at = 0; at < letters.length; at += lettersAtOnce) {
    yield `${JSON.stringify({ ...record(letters.slice(at, at + lettersAtOnce).join('')), done: false })}\n`
    await wait(pause)
  }
  yield `${JSON.stringify({ ...record(''), done: true })}\n`
}

const lines = 'application/x-ndjson; charset=utf-8'

export default implement(contract, {
  'GET /api/tags': () => ({ models: [{ name: 'qwen2.5' }] }),
  'POST /api/chat': ({ fields }) =>
    file(
      lines,
      streamed(answerFor(fields), (content) => ({ message: { role: 'assistant', content } })),
    ),
  'POST /api/generate': ({ fields }) =>
    file(
      lines,
      streamed(answerFor(fields), (response) => ({ response })),
    ),
})
