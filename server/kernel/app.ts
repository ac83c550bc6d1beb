import { readdir } from 'node:fs/promises'
import { Readable } from 'node:stream'
import { pathToFileURL } from 'node:url'
import multipart from '@fastify/multipart'
import websocket from '@fastify/websocket'
import Fastify, { type FastifyInstance, type FastifyReply, type FastifyRequest } from 'fastify'
import { accountOfToken } from './accounts'
import { FileReply, refuse, type Content, type Endpoints, type Fields, type UploadedFile } from './endpoint'
import { testControls } from './testControls'

const LARGEST_UPLOAD = 512 * 1024 * 1024

interface AppOptions {
  /** Answers under /test/ and lets tests disturb replies. */
  testControls?: boolean
}

async function modulesIn<T>(folder: string) {
  const directory = new URL(`../${folder}/`, import.meta.url)
  const files = (await readdir(directory)).filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
  return Promise.all(
    files.sort().map(async (name) => (await import(pathToFileURL(`${directory.pathname}${name}`).href)).default as T),
  )
}

async function readParts(request: FastifyRequest) {
  const fields: Fields = {}
  const files: UploadedFile[] = []
  for await (const part of request.parts()) {
    if (part.type === 'field') fields[part.fieldname] = part.value
    else files.push({ name: part.fieldname, filename: part.filename, type: part.mimetype, data: await part.toBuffer() })
  }
  return { fields, files }
}

/** Players seek in a sound, and some play it at all, only when it comes in the pieces they ask for. */
function sendPiece(reply: FastifyReply, data: Buffer, range = '') {
  reply.header('accept-ranges', 'bytes')
  const [, first, last] = /^bytes=(\d+)-(\d*)$/.exec(range) ?? []
  if (first === undefined) return reply.send(data)
  const start = Number(first)
  const end = Math.min(last ? Number(last) : Infinity, data.length - 1)
  if (start > end) return reply.status(416).header('content-range', `bytes */${data.length}`).send()
  return reply
    .status(206)
    .header('content-range', `bytes ${start}-${end}/${data.length}`)
    .send(data.subarray(start, end + 1))
}

async function contentOf(request: FastifyRequest): Promise<Content> {
  const query = request.query as Record<string, string>
  const { fields, files } = request.isMultipart() ? await readParts(request) : { fields: undefined, files: [] }
  const body = fields ?? request.body
  const bodyFields = body && typeof body === 'object' && !Array.isArray(body) ? body : {}
  return { fields: { ...query, ...bodyFields }, query, body, params: request.params as Record<string, string>, files }
}

function send(reply: FastifyReply, result: unknown, range?: string) {
  if (!(result instanceof FileReply)) return reply.send(result)
  const { type, data } = result
  reply.type(type)
  if (Buffer.isBuffer(data)) return sendPiece(reply, data, range)
  return reply.send(typeof data === 'string' ? data : Readable.from(data))
}

async function answer(request: FastifyRequest, reply: FastifyReply, endpoint: Endpoints[keyof Endpoints]) {
  const { authorization, range } = request.headers
  const user = accountOfToken(authorization)
  if (typeof endpoint === 'object') {
    return send(reply, await endpoint.handleOpen({ ...(await contentOf(request)), user }), range)
  }
  if (!user) return reply.status(401).send(refuse('登录已失效，请重新登录', 401))
  return send(reply, await endpoint({ ...(await contentOf(request)), user }), range)
}

/** Bodies come as JSON or as forms; some calls announce JSON and send nothing. */
function readBodies(app: FastifyInstance) {
  app.addContentTypeParser('application/json', { parseAs: 'string' }, (_request, body, done) => {
    try {
      done(null, body ? JSON.parse(String(body)) : undefined)
    } catch {
      done(Object.assign(new Error('请求内容无法读取'), { statusCode: 400 }))
    }
  })
  app.addContentTypeParser('application/x-www-form-urlencoded', { parseAs: 'string' }, (_request, body, done) =>
    done(null, Object.fromEntries(new URLSearchParams(String(body)))),
  )
}

export async function buildApp(options: AppOptions = {}) {
  const app = Fastify({
    bodyLimit: LARGEST_UPLOAD,
    routerOptions: { maxParamLength: 300 },
    forceCloseConnections: true,
  })
  readBodies(app)
  await app.register(multipart, { limits: { fileSize: LARGEST_UPLOAD } })
  await app.register(websocket)
  if (options.testControls) testControls(app)

  for (const endpoints of await modulesIn<Endpoints>('api')) {
    for (const [name, endpoint] of Object.entries(endpoints)) {
      const [method, url] = name.split(' ') as ['GET' | 'POST', string]
      app.route({ method, url, handler: (request, reply) => answer(request, reply, endpoint) })
    }
  }
  for (const hub of await modulesIn<(app: FastifyInstance) => void>('hubs'))
    await app.register(async (scope) => hub(scope))

  app.setErrorHandler((error: Error & { statusCode?: number }, request, reply) => {
    const status = error.statusCode ?? 500
    if (status >= 500) console.error(`${request.method} ${request.url}`, error)
    reply.status(status).send({ code: status, message: status < 500 ? error.message : '服务器内部错误' })
  })
  return app
}
