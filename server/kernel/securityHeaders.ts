import type { FastifyHelmetOptions } from '@fastify/helmet'
import type { FastifyInstance, FastifyReply } from 'fastify'

const SELF = "'self'"
/** Pictures, films, framed pages, the API and the model server may be anywhere; code never is. */
const ANY_HOST = [SELF, 'http:', 'https:', 'blob:', 'data:']

/** Where else the app is served that uses this back end. */
const appOrigins = (process.env.APP_ORIGINS ?? '')
  .split(',')
  .map((origin) => origin.trim().replace(/\/$/, ''))
  .filter(Boolean)

export const securityHeaders: FastifyHelmetOptions = {
  contentSecurityPolicy: {
    useDefaults: false,
    directives: {
      defaultSrc: [SELF],
      // Audio worklets count as scripts.
      scriptSrc: [SELF, 'blob:', "'wasm-unsafe-eval'"],
      workerSrc: [SELF, 'blob:'],
      styleSrc: [SELF, "'unsafe-inline'"],
      fontSrc: [SELF, 'data:'],
      imgSrc: ANY_HOST,
      mediaSrc: ANY_HOST,
      connectSrc: [...ANY_HOST, 'ws:', 'wss:'],
      frameSrc: [SELF, 'http:', 'https:', 'blob:'],
      frameAncestors: [SELF, ...appOrigins],
      formAction: [SELF],
      baseUri: ["'none'"],
      objectSrc: ["'none'"],
    },
  },
  // It would bind every port of the host to HTTPS, and forbid accepting the server's own certificate.
  strictTransportSecurity: false,
  crossOriginResourcePolicy: { policy: 'cross-origin' },
}

/** Lets the app of `APP_ORIGINS` read the replies, and send cookies. */
export function admitAppOrigins(app: FastifyInstance) {
  if (!appOrigins.length) return
  app.addHook('onRequest', async ({ method, headers }, reply) => {
    reply.header('vary', 'origin')
    if (!headers.origin || !appOrigins.includes(headers.origin)) return
    reply.headers({ 'access-control-allow-origin': headers.origin, 'access-control-allow-credentials': 'true' })
    if (method !== 'OPTIONS') return
    return reply
      .headers({
        'access-control-allow-methods': 'GET, POST, PUT, DELETE',
        'access-control-allow-headers': headers['access-control-request-headers'] ?? '',
        'access-control-max-age': '600',
      })
      .status(204)
      .send()
  })
}

/** What only a document needs would add almost a kilobyte to every script and style sheet of the first load. */
export function dropDocumentHeaders({ raw }: FastifyReply) {
  for (const name of raw.getHeaderNames()) {
    if (/^(content-security|cross-origin-opener|origin-agent|x-(?!content-type))/.test(name)) raw.removeHeader(name)
  }
}
