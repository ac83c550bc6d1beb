import type { ServerResponse } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'
import type { FastifyInstance } from 'fastify'
import { SECOND } from '../kernel/clock'

const LONGEST_WAIT = 30 * SECOND
const SOCKET_CLOSE_WAIT = SECOND

export function exitWith(message: string): never {
  console.error(message)
  process.exit(1)
}

/** A player may hold its download open for ever, and can ask again. */
const isDownload = (response: ServerResponse) => response.req.method === 'GET' && response.headersSent

/** Takes no more connections, answers the running requests, then ends the process. */
export function stopOnSignals(app: FastifyInstance) {
  const running = new Set<ServerResponse>()
  app.server.prependListener('request', (_request, response) => {
    if (!app.server.listening) response.setHeader('connection', 'close')
    running.add(response)
    response.on('close', () => running.delete(response))
  })

  async function stop() {
    // Ctrl+C arrives twice: from the terminal and from npm.
    if (!app.server.listening) return
    app.server.close()
    setTimeout(() => process.exit(), LONGEST_WAIT)
    while (![...running].every(isDownload)) await wait(20)
    await Promise.race([app.close().catch(() => {}), wait(SOCKET_CLOSE_WAIT)])
    process.exit()
  }
  app.server.once('listening', () => {
    for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, stop)
  })
}
