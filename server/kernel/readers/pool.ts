import { stat } from 'node:fs/promises'
import { HOUR, now, SECOND } from '../clock'
import { refuse } from '../endpoint'
import { onReset } from '../reset'
import type { ReadReply, ReadRequest } from './messages'
import { fileReaders, typeReaders } from './reader'

interface Job extends ReadRequest {
  /** The user's file. */
  path: string
  finish: (reply: ReadReply) => void
}

const TIME_LIMIT = 30 * SECOND
/** What an honest file takes at most, on a busy machine. */
const BYTES_PER_SECOND = 4 * 1024 ** 2
const REMEMBERED_FAILURES = 1000

async function run({ path, finish, ...request }: Job, readers: typeof fileReaders) {
  const { size } = await stat(path).catch(() => ({ size: 0 }))
  finish(await readers.take(path).read(path, request, TIME_LIMIT + (size / BYTES_PER_SECOND) * SECOND))
}

/** Owners take turns, and each has one file read at a time: who sends a hundred waits behind himself. */
function createQueue(places: number, readers = fileReaders) {
  const waiting = new Map<string, Job[]>()
  const served = new Set<string>()

  function startNext() {
    const owner = served.size < places && [...waiting.keys()].find((one) => !served.has(one))
    if (owner === false || owner === undefined) return
    const jobs = waiting.get(owner)!
    const job = jobs.shift()!
    waiting.delete(owner)
    if (jobs.length) waiting.set(owner, jobs)
    served.add(owner)
    void run(job, readers).finally(() => {
      served.delete(owner)
      startNext()
    })
  }

  return (owner: string, job: Job) => {
    if (!waiting.get(owner)?.push(job)) waiting.set(owner, [job])
    startNext()
  }
}

/** By who waits: an upload for its type, a user for the reply, or nobody. None of these holds up another. */
const queues = { type: createQueue(2, typeReaders), reply: createQueue(3), nobody: createQueue(2) }

/** What is being read is read once for all who ask, and a file that failed isn't tried again for a while. */
const running = new Map<string, Promise<ReadReply>>()
const failures = new Map<string, { failure: string; until: number }>()
onReset(() => failures.clear())

function rememberFailure(key: string, failure: string) {
  failures.set(key, { failure, until: now() + HOUR })
  if (failures.size > REMEMBERED_FAILURES) failures.delete(failures.keys().next().value!)
}

function replyTo(owner: string, input: { path: string }, module: string, enqueue: (typeof queues)['type']) {
  const request = { module, input }
  const key = JSON.stringify(request)
  const known = failures.get(key)
  if (known && known.until > now()) return known
  const present = running.get(key)
  if (present) return present

  const reading = new Promise<ReadReply>((finish) => enqueue(owner, { ...request, path: input.path, finish }))
  running.set(key, reading)
  void reading.then((reply) => {
    running.delete(key)
    if ('failure' in reply) rememberFailure(key, reply.failure)
  })
  return reading
}

/**
 * Reads users' files in processes of their own: one that hangs, crashes or fills the memory doesn't take the server
 * with it. `module` has one function as its default export, which gets the input and must not open the database.
 * A file that can't be read is refused with the reason.
 */
export const defineReader =
  <Read extends (input: never) => unknown>(module: URL, waiting: keyof typeof queues = 'reply') =>
  async (owner: string, input: Parameters<Read>[0]) => {
    const reply = await replyTo(owner, input, module.href, queues[waiting])
    return 'failure' in reply ? refuse(reply.failure, 202) : (reply.result as Awaited<ReturnType<Read>>)
  }
