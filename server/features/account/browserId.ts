import { randomUUID } from 'node:crypto'
import type { FastifyReply, FastifyRequest } from 'fastify'
import { DAY, SECOND } from '../../kernel/clock'
import { hashToken } from '../../kernel/sessions'
import { defineGrants } from './grants'

const COOKIE = 'browser'
/** The longest that browsers keep a cookie. */
const LIFETIME = 400 * DAY

/** Names the browser of a request, if it has been given a cookie. The id does not reveal the cookie. */
export const browserIdOf = ({ cookies }: FastifyRequest) => cookies[COOKIE] && hashToken(cookies[COOKIE])

/** Gives the browser its cookie, or renews it. */
export function ensureBrowserId(reply: FastifyReply) {
  const secret = (reply.request.cookies[COOKIE] ||= randomUUID())
  const cookie = reply.server.serializeCookie(COOKIE, secret, {
    httpOnly: true,
    sameSite: 'strict',
    secure: reply.request.protocol === 'https',
    path: '/',
    maxAge: LIFETIME / SECOND,
  })
  // As a plain header, which is kept with the answer of a request that may be repeated.
  reply.header('set-cookie', cookie)
  return hashToken(secret)
}

const signIns = defineGrants('signedInBrowser', LIFETIME)
const signInKey = (browserId: string | undefined, userCode: string) => `${browserId}/${userCode}`

export const rememberSignIn = (reply: FastifyReply, userCode: string) =>
  signIns.issue(signInKey(ensureBrowserId(reply), userCode), '')

/**
 * The browser of a request, if it has signed in to the account before. Its codes and attempts count by themselves,
 * so that no stranger can use up what its owner needs.
 */
export function ownBrowserId(request: FastifyRequest, userCode = '') {
  const id = browserIdOf(request)
  return signIns.read(signInKey(id, userCode)) === undefined ? undefined : id
}
