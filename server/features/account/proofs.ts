import type { FastifyReply, FastifyRequest } from 'fastify'
import { MINUTE } from '../../kernel/clock'
import { hashToken } from '../../kernel/sessions'
import { browserIdOf, ensureBrowserId } from './browserId'
import { withCode } from './codes'
import { defineGrants } from './grants'

/** That a browser has entered the code of a phone number, kept for the one step that follows. */
const proofs = defineGrants('proof', 15 * MINUTE)

const keyOf = (browserId: string | undefined, phone: string, purpose: string) => `${browserId}/${purpose}/${phone}`

/**
 * Turns a code into a proof. Until that is used, its browser may repeat the check and gains nothing by it:
 * the forms check again when the step after the check has failed or was called off.
 */
export function provePhone(reply: FastifyReply, phone: string, purpose: string, code: string) {
  const key = keyOf(ensureBrowserId(reply), phone, purpose)
  if (proofs.read(key) === hashToken(code)) return
  withCode(reply.request, { receiver: phone, purpose, code }, () => proofs.issue(key, hashToken(code)))
}

export const hasProof = (request: FastifyRequest, phone: string, purpose: string) =>
  proofs.read(keyOf(browserIdOf(request), phone, purpose)) !== undefined

/** Uses the proof up; false when this browser has none. */
export const takeProof = (request: FastifyRequest, phone: string, purpose: string) =>
  proofs.take(keyOf(browserIdOf(request), phone, purpose)) !== undefined
