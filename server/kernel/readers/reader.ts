import { fork } from 'node:child_process'
import { createRequire } from 'node:module'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { MINUTE } from '../clock'
import { DAMAGED_FILE, INTERRUPTED, type ReadReply, type ReadRequest } from './messages'

const IDLE_TIME = 2 * MINUTE

/** By which somebody else ends a process: Ctrl+C, a service manager, the system when memory runs out. */
const FOREIGN_SIGNALS: unknown[] = ['SIGINT', 'SIGTERM', 'SIGKILL', 'SIGHUP']

const fileHere = (name: string) => join(import.meta.dirname, name)
const typeScriptLoader = createRequire(import.meta.url).resolve('tsx')

function startProcess(preloaded: string[]) {
  const options = [...preloaded, typeScriptLoader].map((path) => `--import=${pathToFileURL(path)}`)
  return fork(fileHere('readerProcess.ts'), {
    execArgv: [...options, '--max-old-space-size=768', '--expose-gc'],
    stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
  })
}

/** Processes that read one file after another. One of them always stays ready. */
function createReaders(...preloaded: string[]) {
  type Reader = ReturnType<typeof startReader>
  const readers = new Set<Reader>()
  /** The one that was used last stands last. */
  const idle: Reader[] = []
  process.on('exit', () => readers.forEach((reader) => reader.stop()))

  function startReader() {
    const child = startProcess(preloaded)
    let finish: (reply: ReadReply) => void = () => undefined
    let idleTimer: NodeJS.Timeout | undefined

    const reader = {
      /** The file that it read last, and may still have open. */
      path: '',
      async read(path: string, request: ReadRequest, timeLimit: number) {
        reader.path = path
        clearTimeout(idleTimer)
        child.ref()
        child.channel?.ref()
        const timer = setTimeout(() => {
          finish({ failure: '文件过于复杂，处理超时，请换一个文件' })
          reader.stop()
        }, timeLimit)
        const reply = await new Promise<ReadReply>((resolve) => {
          finish = resolve
          child.send(request, (error) => error && resolve(INTERRUPTED))
        })
        clearTimeout(timer)
        if ('isLarge' in reply && reply.isLarge) reader.stop()
        else reader.rest()
        return reply
      },
      /** Holds up neither a test nor the end of the server. */
      rest() {
        if (!readers.has(reader)) return
        idle.push(reader)
        child.unref()
        child.channel?.unref()
        idleTimer = setTimeout(() => idle.length > 1 && reader.stop(), IDLE_TIME).unref()
      },
      stop() {
        clearTimeout(idleTimer)
        readers.delete(reader)
        if (idle.includes(reader)) idle.splice(idle.indexOf(reader), 1)
        child.kill('SIGKILL')
      },
    }
    function end(reply: ReadReply) {
      reader.stop()
      finish(reply)
    }
    child
      .on('message', (reply: ReadReply) => finish(reply))
      .on('exit', (_code, signal) => {
        if (FOREIGN_SIGNALS.includes(signal)) end(INTERRUPTED)
        else end({ failure: signal ? '文件展开后过大，无法处理，请换一个文件' : DAMAGED_FILE })
      })
      .on('error', () => end(INTERRUPTED))
    readers.add(reader)
    return reader
  }

  return {
    warmUp: () => startReader().rest(),
    take(path: string) {
      const reader = idle.find((one) => one.path === path) ?? idle.at(-1)
      if (!reader) return startReader()
      idle.splice(idle.indexOf(reader), 1)
      return reader
    },
  }
}

/** Every upload waits for its type, so no other work may take the process that tells it. */
export const typeReaders = createReaders()
export const fileReaders = createReaders(fileHere('libraries.mjs'))

/** So that the first upload needn't wait for a process to start. */
export function warmUp() {
  typeReaders.warmUp()
  fileReaders.warmUp()
}
