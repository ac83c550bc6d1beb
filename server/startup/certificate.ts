/*
 * Supplies the certificate and key for HTTPS. A pair named in the environment wins; otherwise the
 * PEM text kept in the data directory is reused while it covers the current names and isn't close
 * to expiry, and is replaced when it doesn't. Without a data directory the generated pair lasts no
 * longer than the process.
 */
import { X509Certificate } from 'node:crypto'
import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { isIP } from 'node:net'
import { join } from 'node:path'
import { createSecureContext } from 'node:tls'
import { DAY } from '../kernel/clock'
import { dataDirectory } from '../kernel/settings'
import { exitWith } from './shutdown'

const LIFETIME = 365 * DAY
const RENEW_BEFORE = 30 * DAY

function readGiven(certPath: string, keyPath: string) {
  try {
    const pair = { cert: readFileSync(certPath, 'utf8'), key: readFileSync(keyPath, 'utf8') }
    // The result is dropped: the call is here because it throws on a malformed PEM or a key that
    // doesn't belong to the certificate, which ends the start with a message.
    createSecureContext(pair)
    return pair
  } catch (error) {
    return exitWith(`TLS_CERT 和 TLS_KEY 须是一对 PEM 文件：${(error as Error).message}`)
  }
}

function stillFits(pem: string, names: string[]) {
  try {
    const certificate = new X509Certificate(pem)
    const covers = (name: string) => (isIP(name) ? certificate.checkIP(name) : certificate.checkHost(name))
    // With a lifetime of 365 days, a certificate is replaced at the first start after about day
    // 335. Text that can't be parsed counts as not fitting.
    return names.every(covers) && Date.parse(certificate.validTo) > Date.now() + RENEW_BEFORE
  } catch {
    return false
  }
}

/** Certificate and key in one text. */
async function createOwn(names: string[]) {
  const { generate } = await import('selfsigned')
  // Addresses and names need different entry types, because stillFits checks them separately.
  const altNames = names.map((name) =>
    isIP(name) ? { type: 7 as const, ip: name } : { type: 2 as const, value: name },
  )
  const made = await generate([{ name: 'commonName', value: 'Tolvar' }], {
    keyType: 'ec',
    algorithm: 'sha256',
    // A phone's clock may be behind.
    notBeforeDate: new Date(Date.now() - DAY),
    notAfterDate: new Date(Date.now() + LIFETIME),
    extensions: [
      { name: 'basicConstraints', cA: false },
      { name: 'extKeyUsage', serverAuth: true },
      { name: 'subjectAltName', altNames },
    ],
  })
  return `${made.cert}\n${made.private}\n`
}

/** TLS_CERT with TLS_KEY, or the server's own, which is kept while it fits so that a phone has to accept it only once. */
export async function loadCertificate(hosts: string[]) {
  const { TLS_CERT = '', TLS_KEY = '' } = process.env
  if (TLS_CERT || TLS_KEY) return readGiven(TLS_CERT, TLS_KEY)

  // Hosts arrive as they stand in a URL; isIP would not recognise [::1] with its brackets.
  const names = [...new Set([...hosts.map((host) => host.replace(/[[\]]/g, '')), 'localhost', '127.0.0.1'])]
  const path = dataDirectory && join(dataDirectory, 'certificate.pem')
  let pem = path && existsSync(path) ? readFileSync(path, 'utf8') : ''
  if (!stillFits(pem, names)) {
    pem = await createOwn(names)
    if (path) writeFileSync(path, pem, { mode: 0o600 })
  }
  return { cert: pem, key: pem }
}
