import { fileURLToPath } from 'node:url'
import serveFiles from '@fastify/static'
import { demoAccounts, seedPassword } from './features/account/demoAccounts'
import { buildApp } from './kernel/app'
import { refuse } from './kernel/endpoint'

const development = process.argv.includes('--dev')
const port = Number(process.env.PORT ?? 5173)
const root = fileURLToPath(new URL('..', import.meta.url))

const app = await buildApp()

if (development) {
  const { createServer } = await import('vite')
  const vite = await createServer({
    configFile: `${root}/vite.config.ts`,
    server: { middlewareMode: true, hmr: { host: '127.0.0.1', port: port + 20000 } },
  })
  app.setNotFoundHandler((request, reply) => {
    reply.hijack()
    vite.middlewares(request.raw, reply.raw)
  })
} else {
  await app.register(serveFiles, {
    root: process.env.APP_FILES ?? `${root}/dist`,
    preCompressed: true,
    setHeaders: (response, path) =>
      response.header('cache-control', path.includes('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache'),
  })
  app.setNotFoundHandler(async () => refuse('没有找到请求的内容', 404))
}

for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => process.exit())

await app.listen({ port, host: '127.0.0.1' }).catch((error: NodeJS.ErrnoException) => {
  console.error(error.code === 'EADDRINUSE' ? `端口 ${port} 已被占用，请用 PORT 另选一个` : error)
  process.exit(1)
})

const address = app.server.address()
console.log(`\nTolvar艺术  http://localhost:${typeof address === 'object' ? address?.port : port}/\n`)
console.log(`演示账号（密码 ${seedPassword}）：`)
for (const { userCode, phoneNumber, nickname } of demoAccounts)
  console.log(`  ${userCode}  ${phoneNumber || '微信登录'}\t${nickname}`)
