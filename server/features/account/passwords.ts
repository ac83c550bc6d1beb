import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto'
import { availableParallelism } from 'node:os'
import { createThreads } from '../../kernel/threads'
import { createTurns } from '../../kernel/turns'

const KEY_LENGTH = 32

const newSalt = () => randomBytes(16).toString('hex')

/** Hashing takes a core for a while: one stays free for the replies. */
export const takeHashingTurn = createTurns(Math.max(1, availableParallelism() - 1))

/** Their own, since Node's four threads also read files and write the log, for which every reply waits. */
const deriveKey = createThreads<object, Uint8Array>(new URL('passwordThread.mjs', import.meta.url))

async function hashOnThread(password: string, salt: string) {
  const key = await deriveKey({ password, salt, length: KEY_LENGTH })
  return `${salt}:${Buffer.from(key).toString('hex')}`
}

/** "salt:key" */
export const hashPassword = (password: string) => takeHashingTurn('', () => hashOnThread(password, newSalt()))

/** For the seed and the test controls, which run inside a transaction. */
export const hashPasswordSync = (password: string, salt = newSalt()) =>
  `${salt}:${scryptSync(password, salt, KEY_LENGTH).toString('hex')}`

/** Takes as long for an account without a password, or for none, as for any other. Belongs in a hashing turn. */
export async function isPassword(password: string, hash = '') {
  const [given, stored] = [Buffer.from(await hashOnThread(password, hash.split(':')[0]!)), Buffer.from(hash)]
  return given.length === stored.length && timingSafeEqual(given, stored)
}
