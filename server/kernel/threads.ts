import { once } from 'node:events'
import { Worker } from 'node:worker_threads'

/**
 * Yields how to have a module answer one message, on a thread that does nothing else meanwhile. Finished threads are
 * used again; `createTurns` limits how many there are. The module is plain JavaScript, since a thread doesn't inherit
 * the TypeScript loader.
 */
export function createThreads<Message, Answer>(module: URL) {
  const idle: Worker[] = []

  return async (message: Message) => {
    const thread = idle.pop() ?? new Worker(module, { execArgv: [] })
    thread.ref()
    thread.postMessage(message)
    const [answer] = (await once(thread, 'message')) as [Answer]
    thread.unref()
    idle.push(thread)
    return answer
  }
}
