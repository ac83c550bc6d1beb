import { setTimeout as wait } from 'node:timers/promises'
import { Worker } from 'node:worker_threads'
import { DAMAGED_FILE, INTERRUPTED, UnreadableFile, type ReadReply, type ReadRequest } from './messages'

const MAX_BYTES = 1024 ** 3
/** A process that has kept more than this makes room for a new one. */
const LARGE = MAX_BYTES / 3
/** Tells that the process ended itself from a SIGKILL that came from elsewhere. Windows knows no other signal. */
const END = process.platform === 'win32' ? 'SIGKILL' : 'SIGUSR2'

/**
 * On a thread of its own, since a file may keep this one busy for ever: ends the process when it takes too much memory
 * (most lies outside the heap, where V8 sets no limit) or when the server has died.
 */
const guard = `
  const { ppid } = process
  setInterval(() => {
    if (process.memoryUsage.rss() > ${MAX_BYTES} || process.ppid !== ppid) process.kill(process.pid, '${END}')
  }, 50)`
new Worker(guard, { eval: true, execArgv: [] }).unref()

/** Garbage doesn't count. Another thread returns its memory. */
async function isLarge() {
  if (process.memoryUsage.rss() < LARGE) return false
  gc!()
  await wait(20)
  return process.memoryUsage.rss() > LARGE
}

async function read({ module, input }: ReadRequest): Promise<ReadReply> {
  try {
    const result = await (await import(module)).default(input)
    return { result, isLarge: await isLarge() }
  } catch (error) {
    if (error instanceof UnreadableFile) return { failure: error.message }
    // Of the file system, such as a full disk.
    return (error as NodeJS.ErrnoException).syscall ? INTERRUPTED : { failure: DAMAGED_FILE }
  }
}

process.on('message', async (request: ReadRequest) => process.send!(await read(request)))
process.on('disconnect', () => process.exit())
