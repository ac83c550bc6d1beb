import compress from '@fastify/compress'
import cookie from '@fastify/cookie'
import helmet from '@fastify/helmet'
import multipart from '@fastify/multipart'
import websocket from '@fastify/websocket'
import Fastify, { type FastifyError, type FastifyReply, type FastifyRequest, type FastifyServerOptions } from 'fastify'
import { publicFile } from '@contract/endpoint'
import { text } from '@contract/fields'
import { addBodyParsers } from './bodies'
import { MINUTE } from './clock'
import { implement, Refusal, UNAVAILABLE, type Route } from './endpoint'
import { failureReply, logFailure } from './failures'
import { loadFeatures } from './features'
import { MAX_FRAME_BYTES, type Hub } from './hub'
import { startJobs } from './jobs'
import { DEFAULT_MAX_BYTES, registerRoute } from './routing'
import { admitAppOrigins, securityHeaders } from './securityHeaders'
import { seedDatabase } from './seeding'
import { hasTestControls } from './settings'
import { registerTestControls } from './testControls'
import { serveUpload, sweepTemporaryFolders, sweepUploads } from './uploads'

/** Refusals with these codes are HTTP errors too; all others travel in a reply of status 200. */
const HTTP_CODES = [400, 401, 404, 413, UNAVAILABLE]

/** In the middle of a body or of a reply, which is no error of ours. */
const CLIENT_HAS_LEFT = ['ECONNRESET', 'ERR_STREAM_PREMATURE_CLOSE']

const uploadRoutes = implement(
  { 'GET /uploads/:name': publicFile({ name: text(100) }) },
  {
    'GET /uploads/:name': ({ fields, reply }) => {
      const upload = serveUpload(`/uploads/${fields.name}`)
      reply.header('cache-control', 'private, max-age=31536000, immutable')
      return upload
    },
  },
)

function handleError(error: FastifyError | Refusal, request: FastifyRequest, reply: FastifyReply) {
  if (error instanceof Refusal) {
    const { code, message, data } = error
    return reply.status(HTTP_CODES.includes(code) ? code : 200).send({ code, message, data })
  }
  const code = error.statusCode ?? 500
  if (code < 500)
    return reply.status(code).send({ code, message: code === 413 ? '上传的内容太大' : '请求内容无法读取' })
  // Without the query, which may hold a token.
  if (!CLIENT_HAS_LEFT.includes(error.code)) logFailure(`${request.method} ${request.routeOptions.url}`, error)
  const failure = failureReply(error)
  return reply.status(failure.code).send(failure)
}

export async function buildApp(https?: { cert: string; key: string }) {
  const app = Fastify({
    https,
    // Of silence: a phone that lost its line in mid-upload must not hold a file for ever.
    connectionTimeout: 2 * MINUTE,
    // Whoever sends requests without waiting for the answers has all of them read at once.
    maxRequestsPerSocket: 100,
    bodyLimit: DEFAULT_MAX_BYTES,
    routerOptions: { maxParamLength: 300 },
    forceCloseConnections: true,
    frameworkErrors: handleError,
  } as FastifyServerOptions)
  app.setErrorHandler(handleError)
  admitAppOrigins(app)
  addBodyParsers(app)
  await app.register(cookie)
  await app.register(compress, { encodings: ['br', 'gzip'], threshold: 1024, globalDecompression: false })
  await app.register(helmet, securityHeaders)
  await app.register(multipart)
  await app.register(websocket, { options: { maxPayload: MAX_FRAME_BYTES } })

  const endpoints = await loadFeatures<Route[]>('endpoints.ts')
  const hubs = await loadFeatures<Hub>('hub.ts')
  await seedDatabase()
  sweepUploads()
  void sweepTemporaryFolders().catch(console.error)

  if (hasTestControls) registerTestControls(app)
  for (const route of [...uploadRoutes, ...endpoints.flatMap(({ exported }) => exported)]) registerRoute(app, route)
  for (const { exported: hub } of hubs) hub.register(app)

  const stopJobs = startJobs()
  app.addHook('onClose', async () => stopJobs())
  return app
}
