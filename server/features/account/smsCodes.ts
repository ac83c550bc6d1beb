/*
 * Keeps text message codes and the proofs they lead to in memory, both per phone number and
 * purpose. `sendCode` stores a code, `proveNumber` turns a right one into a proof, and each counts
 * for ten minutes unless dropped earlier.
 */
import { randomInt } from 'node:crypto'
import { now } from '../../kernel/clock'
import { onReset } from '../../kernel/reset'

interface SentCode {
  code: string
  purpose: string
  sentAt: number
}

const LIFETIME = 10 * 60_000
const codes = new Map<string, SentCode>()
/**
 * The value is the time of the proof.
 */
const proofs = new Map<string, number>()
onReset(() => [codes, proofs].forEach((map) => map.clear()))

const keyOf = (phone: unknown, purpose: string) => `${phone}/${purpose}`

export const isMobile = (phone: string) => /^1[3-9]\d{9}$/.test(phone)

/** Sends a code for one purpose; without a mobile network, the terminal is the phone. */
export function sendCode(phone: string, purpose: string) {
  // The upper bound is exclusive, so there are always six digits, from 100000 to 999999.
  const code = String(randomInt(100000, 1000000))
  const sent = { code, purpose, sentAt: now() }
  codes.set(keyOf(phone, purpose), sent)
  // Also kept under 'last', so `lastCode` needs no purpose.
  codes.set(keyOf(phone, 'last'), sent)
  console.log(`短信 ${phone}：验证码 ${code}`)
  return code
}

/**
 * Leaves the code in place; using it up takes `dropCode`.
 */
export function checkCode(phone: unknown, purpose: string, code: unknown) {
  const sent = codes.get(keyOf(phone, purpose))
  return sent !== undefined && sent.code === String(code) && now() - sent.sentAt < LIFETIME
}

export const dropCode = (phone: string, purpose: string) => codes.delete(keyOf(phone, purpose))

export const lastCode = (phone: unknown) => codes.get(keyOf(phone, 'last'))?.code ?? ''

/** Remembers that somebody holds this number, for the step after the check. */
export function proveNumber(phone: string, purpose: string, code: unknown) {
  const isRight = checkCode(phone, purpose, code)
  if (isRight) proofs.set(keyOf(phone, purpose), now())
  return isRight
}

/**
 * A missing proof counts as infinitely old, so the comparison is false.
 */
export const isProved = (phone: string, purpose: string) =>
  now() - (proofs.get(keyOf(phone, purpose)) ?? -Infinity) < LIFETIME

export const dropProof = (phone: string, purpose: string) => proofs.delete(keyOf(phone, purpose))
