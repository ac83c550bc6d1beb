/*
 * Plays a browser in tests by injecting requests into the app. The cookies of each reply go out
 * with the next request, so codes and grants tied to a browser can be tested with several clients
 * side by side.
 */
import type { FastifyInstance } from 'fastify'
import { beginSession } from '../../kernel/sessions'
import { lastCode } from './codes'

/** A client for unit tests that keeps its cookie and its session. */
export function testBrowser(app: FastifyInstance, { userCode = '', address = '127.0.0.1' } = {}) {
  // The session is fixed at the start: signing in through `post` does not change this header.
  const headers = { authorization: userCode && beginSession(userCode) }
  const cookies: Record<string, string> = {}

  async function post(url: string, payload: object = {}) {
    const reply = await app.inject({ method: 'POST', url, payload, headers, cookies, remoteAddress: address })
    for (const { name, value } of reply.cookies) cookies[name] = value
    return reply.json()
  }

  const check = (phoneNumber: string, type: string, verificationCode = lastCode(phoneNumber)) =>
    post('/user/checkPhoneCode', { phoneNumber, type, verificationCode })

  // Returns the refusal if no code was sent, otherwise the reply to the check.
  async function prove(phoneNumber: string, type: string) {
    const sent = await post('/user/sendArtPhoneCode', { phoneNumber, type })
    return sent.code === 200 ? check(phoneNumber, type) : sent
  }

  return { post, check, prove }
}

export type TestBrowser = ReturnType<typeof testBrowser>
