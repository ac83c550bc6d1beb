import { fork, type ChildProcess } from 'node:child_process'
import { createRequire } from 'node:module'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { SECOND } from '../../../kernel/clock'
import { refuse } from '../../../kernel/endpoint'
import { DAMAGED_FILE, type ConverterReply } from './document'

interface Source {
  path: string
  format: string
}

const PROCESS_COUNT = 3
const PAGE_TIMEOUT = 45 * SECOND
const IDLE_TIMEOUT = 30 * SECOND

const preload = (name: string) => `--import=${pathToFileURL(createRequire(import.meta.url).resolve(name))}`

/** Loaded before the TypeScript loader, which would spend seconds rewriting these large files. */
const pdfLibrary = ['pdf.mjs', 'pdf.worker.mjs'].map((file) => preload(`pdfjs-dist/legacy/build/${file}`))

const startProcess = ({ path, format }: Source) =>
  fork(join(import.meta.dirname, 'converterProcess.ts'), [path, format], {
    execArgv: [...(format === '.pdf' ? pdfLibrary : []), preload('tsx'), '--max-old-space-size=1024'],
    stdio: ['ignore', 'ignore', 'inherit', 'ipc'],
  })

/**
 * Renders pages one after the other in a process of its own, so that a file that hangs, crashes or fills the memory
 * does not take the server with it. The process keeps its file open for the next page.
 */
class Converter {
  /** The file of the latest request. */
  path = ''
  waiting = 0
  private queue = Promise.resolve<unknown>(undefined)
  private running?: { child: ChildProcess; path: string }
  private timer?: NodeJS.Timeout

  render(source: Source, page: number) {
    this.path = source.path
    this.waiting++
    const reply = this.queue.then(() => this.ask(source, page)).finally(() => this.waiting--)
    this.queue = reply.catch(() => undefined)
    return reply
  }

  stop() {
    this.running?.child.kill('SIGKILL')
    this.running = undefined
  }

  private stopAfter(delay: number) {
    clearTimeout(this.timer)
    this.timer = setTimeout(() => this.stop(), delay).unref()
  }

  private async ask(source: Source, page: number) {
    if (this.running?.path !== source.path || !this.running.child.connected) this.stop()
    const { child } = (this.running ??= { child: startProcess(source), path: source.path })
    this.stopAfter(PAGE_TIMEOUT)
    const reply = await new Promise<ConverterReply>((resolve) => {
      const fail = () => resolve({ failure: child.killed ? '文件过于复杂，处理超时，请换一个文件' : DAMAGED_FILE })
      for (const event of ['message', 'exit', 'error']) child.removeAllListeners(event)
      child.on('message', resolve).on('exit', fail).on('error', fail).send(page)
    })
    this.stopAfter(IDLE_TIMEOUT)
    return reply
  }
}

/** The one that was used last stands last. */
const converters = Array.from({ length: PROCESS_COUNT }, () => new Converter())
process.on('exit', () => converters.forEach((converter) => converter.stop()))

function converterFor(path: string) {
  const converter =
    converters.find((converter) => converter.path === path) ??
    converters.reduce((best, other) => (other.waiting < best.waiting ? other : best))
  converters.push(...converters.splice(converters.indexOf(converter), 1))
  return converter
}

/** A page of an uploaded file as an SVG picture; refuses a file that cannot be read. */
export async function renderPage(source: Source, page: number) {
  const reply = await converterFor(source.path).render(source, page)
  return 'failure' in reply ? refuse(reply.failure, 202) : reply
}
