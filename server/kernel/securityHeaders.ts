import type { FastifyHelmetOptions } from '@fastify/helmet'
import type { FastifyReply } from 'fastify'

const SELF = "'self'"
/** Pictures, films, framed pages, the API and the model server may be anywhere; code never is. */
const ANY_HOST = [SELF, 'http:', 'https:', 'blob:', 'data:']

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
      frameAncestors: [SELF],
      formAction: [SELF],
      baseUri: ["'none'"],
      objectSrc: ["'none'"],
    },
  },
  // It would bind every port of the host to HTTPS, and forbid accepting the server's own certificate.
  strictTransportSecurity: false,
  crossOriginResourcePolicy: { policy: 'cross-origin' },
}

/** What only a document needs would add almost a kilobyte to every script and style sheet of the first load. */
export function dropDocumentHeaders({ raw }: FastifyReply) {
  for (const name of raw.getHeaderNames()) {
    if (/^(content-security|cross-origin-opener|origin-agent|x-(?!content-type))/.test(name)) raw.removeHeader(name)
  }
}
