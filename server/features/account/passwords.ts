import { randomBytes, scrypt, scryptSync, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'

const KEY_LENGTH = 32

const derive = promisify<string, string, number, Buffer>(scrypt)
const newSalt = () => randomBytes(16).toString('hex')

/** "salt:key", computed off the event loop. */
export async function hashPassword(password: string, salt = newSalt()) {
  return `${salt}:${(await derive(password, salt, KEY_LENGTH)).toString('hex')}`
}

/** For the seed and the test controls, which run inside a transaction. */
export const hashPasswordSync = (password: string, salt = newSalt()) =>
  `${salt}:${scryptSync(password, salt, KEY_LENGTH).toString('hex')}`

/** Takes as long for an account without a password, or for none, as for any other. */
export async function isPassword(password: string, hash = '') {
  const [given, stored] = [Buffer.from(await hashPassword(password, hash.split(':')[0])), Buffer.from(hash)]
  return given.length === stored.length && timingSafeEqual(given, stored)
}
