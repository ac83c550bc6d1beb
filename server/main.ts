/*
 * Starts the server: it settles address and port from flags and environment, prepares the data
 * directory and the certificate, builds the app and begins to listen. The order matters, because
 * the data directory is locked before its contents may be erased, and the database opens only with
 * the imports that follow. Pages come from Vite's middleware with `--dev` and from built files
 * otherwise. The host names found for the certificate are also the ones that the welcome shows.
 */
import type { AddressInfo } from 'node:net'
import { setImmediate } from 'node:timers/promises'
import { fileURLToPath } from 'node:url'
import serveFiles from '@fastify/static'
import { refuse } from './kernel/endpoint'
import { dropDocumentHeaders } from './kernel/securityHeaders'
import { hasTestControls } from './kernel/settings'
import { createTurns } from './kernel/turns'
import { isLoopback, reachableHosts } from './startup/addresses'
import { loadCertificate } from './startup/certificate'
import { eraseDataIfConfirmed, lockDataDirectory } from './startup/dataDirectory'
import { exitWith, stopOnSignals } from './startup/shutdown'

const development = process.argv.includes('--dev')
const lan = process.argv.includes('--lan')
const port = Number(process.env.PORT || 5173)
/**
 * HOST wins over `--lan`; an empty HOST or PORT counts as unset because of `||`.
 */
const host = process.env.HOST || (lan ? '0.0.0.0' : '127.0.0.1')
const root = fileURLToPath(new URL('..', import.meta.url))

const isExposed = !isLoopback(host)
if (isExposed && hasTestControls) exitWith('TEST_CONTROLS 只能用于本机地址：它让任何人都能读取验证码、清空数据')
if (isExposed && development) exitWith('npm run dev 只能用于本机地址：它会公开项目里的文件')

lockDataDirectory()
if (process.argv.includes('--fresh')) await eraseDataIfConfirmed()
const hosts = reachableHosts(host)
const https = lan || process.env.TLS_CERT ? await loadCertificate(hosts) : undefined

// Importing these opens the database, which has to wait for the steps above.
const { buildApp } = await import('./kernel/app')
const { warmUp } = await import('./kernel/readers/reader')
const { printWelcome } = await import('./startup/welcome')

const app = await buildApp(https)

if (development) {
  const { createServer } = await import('vite')
  const vite = await createServer({
    configFile: `${root}/vite.config.ts`,
    server: { middlewareMode: true, hmr: { host: '127.0.0.1', port: port + 20000 } },
  })
  app.setNotFoundHandler((request, reply) => {
    // Fastify must not answer as well, since Vite writes to the raw response itself.
    reply.hijack()
    vite.middlewares(request.raw, reply.raw)
  })
} else {
  await app.register(serveFiles, {
    root: process.env.APP_FILES ?? `${root}/dist`,
    // The plugin's own route reads the whole folder for each file.
    serve: false,
    preCompressed: true,
    setHeaders(reply, path) {
      reply.header('cache-control', path.includes('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache')
      // The optional last suffix takes in compressed copies: `/assets/a.js.br` matches just as
      // `/assets/a.js` does.
      if (/\/assets\/.+\.(js|css)(\.\w+)?$/.test(path)) dropDocumentHeaders(reply)
    },
  })
  // The event loop lets in a single new connection each time round, so it starts only a few files at a time.
  const inTurn = createTurns(8)
  app.get<{ Params: { '*': string } }>('/*', async ({ ip, params }, reply) => {
    await inTurn(ip, () => setImmediate())
    return reply.sendFile(`/${params['*']}`)
  })
  app.setNotFoundHandler(async () => refuse('没有找到请求的内容', 404))
}

stopOnSignals(app)

await app
  .listen({ port, host, backlog: 4096 })
  .catch(({ code, message }: NodeJS.ErrnoException) =>
    exitWith(
      code === 'EADDRINUSE' ? `端口 ${port} 已被占用，请用 PORT 另选一个` : `无法监听，请检查 HOST 和 PORT：${message}`,
    ),
  )

/**
 * The port is read back from the socket, so with PORT=0, where the system picks a free one, the
 * addresses still show the real number.
 */
const urls = hosts.map((name) => `${https ? 'https' : 'http'}://${name}:${(app.server.address() as AddressInfo).port}/`)
await printWelcome({ urls, isExposed, forPhones: lan })
warmUp()
