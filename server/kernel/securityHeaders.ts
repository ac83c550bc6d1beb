import { createHash } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { FastifyHelmetOptions } from '@fastify/helmet'

const SELF = "'self'"
/** Pictures, films, framed pages, the API and the model server may be anywhere; code never is. */
const ANY_HOST = [SELF, 'http:', 'https:', 'blob:', 'data:']

const hashSource = (script: string) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`

/** The scripts that the build wrote into the app's HTML. */
export function inlineScriptsIn(appFiles: string) {
  const page = join(appFiles, 'index.html')
  const html = existsSync(page) ? readFileSync(page, 'utf8') : ''
  return [...html.matchAll(/<script>(.*?)<\/script>/gs)].map(([, script]) => script!)
}

export const securityHeaders = (inlineScripts: string[]): FastifyHelmetOptions => ({
  contentSecurityPolicy: {
    useDefaults: false,
    directives: {
      defaultSrc: [SELF],
      // Audio worklets count as scripts.
      scriptSrc: [SELF, 'blob:', "'wasm-unsafe-eval'", ...inlineScripts.map(hashSource)],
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
})
