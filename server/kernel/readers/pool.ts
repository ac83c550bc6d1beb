import { stat } from 'node:fs/promises'
import { HOUR, now, SECOND } from '../clock'
import { Refusal, refuse, UNAVAILABLE } from '../endpoint'
import { onReset } from '../reset'
import { createTurns } from '../turns'
import type { ReadReply } from './messages'
import { fileReaders, typeReaders } from './reader'

const TIME_LIMIT = 30 * SECOND
/** What an honest file takes at most, on a busy machine. */
const BYTES_PER_SECOND = 4 * 1024 ** 2
const REMEMBERED_FAILURES = 1000

/** By who waits: an upload for its type, a user for the reply, or nobody. None of these holds up another. */
const queues = {
  type: { readers: typeReaders, inTurn: createTurns(2, 1) },
  reply: { readers: fileReaders, inTurn: createTurns(3, 1) },
  nobody: { readers: fileReaders, inTurn: createTurns(2, 1) },
}

/** What is being read is read once for all who ask, and a file that failed isn't tried again for a while. */
const running = new Map<string, Promise<ReadReply>>()
const failures = new Map<string, { failure: string; until: number }>()
onReset(() => failures.clear())

function rememberFailure(key: string, failure: string) {
  failures.set(key, { failure, until: now() + HOUR })
  if (failures.size > REMEMBERED_FAILURES) failures.delete(failures.keys().next().value!)
}

function replyTo(owner: string, input: { path: string }, module: string, { readers, inTurn }: (typeof queues)['type']) {
  const { path } = input
  const request = { module, input }
  const key = JSON.stringify(request)
  const known = failures.get(key)
  if (known && known.until > now()) return known
  const present = running.get(key)
  if (present) return present

  const reading = inTurn(owner, async () => {
    const { size } = await stat(path).catch(() => ({ size: 0 }))
    return readers.take(path).read(path, request, TIME_LIMIT + (size / BYTES_PER_SECOND) * SECOND)
  })
  running.set(key, reading)
  void reading.then((reply) => {
    running.delete(key)
    if ('failure' in reply && !reply.passes) rememberFailure(key, reply.failure)
  })
  return reading
}

/**
 * Reads users' files in processes of their own: one that hangs, crashes or fills the memory doesn't take the server
 * with it. `module` has one function as its default export, which gets the input and must not open the database.
 * A file that can't be read is refused with the reason; with code `UNAVAILABLE` it may be read later.
 */
export const defineReader =
  <Read extends (input: never) => unknown>(module: URL, waiting: keyof typeof queues = 'reply') =>
  async (owner: string, input: Parameters<Read>[0]) => {
    const reply = await replyTo(owner, input, module.href, queues[waiting])
    if ('failure' in reply) refuse(reply.failure, 'passes' in reply ? UNAVAILABLE : 202)
    return reply.result as Awaited<ReturnType<Read>>
  }

/** For `catch`: a file that can't be read yields undefined; any other failure may pass, and goes on to the caller. */
export function skipUnreadable(error: unknown) {
  if (error instanceof Refusal && error.code !== UNAVAILABLE) return undefined
  throw error
}
