/*
 * Plays the whole purchase through the server: issue an order, pay it, then claim the membership.
 * Each test gets a fresh server, so orders and memberships don't carry over. A claim sends both
 * requests an app makes after paying and reports both codes with the resulting membership flag.
 */
import { beforeEach, expect, test } from 'vitest'
import { accountOf } from '../../kernel/accounts'
import { DAY, HOUR } from '../../kernel/clock'
import { testServer } from '../../kernel/testServer'
import { PRINCIPAL, STUDENT } from '../account/demoAccounts'
import { defineProduct } from './orders'

let server: Awaited<ReturnType<typeof testServer>>
beforeEach(async () => void (server = await testServer()))

const order = async () => (await server.post('/standIn/apple/order', STUDENT)).data.orderId as string
const pay = async (orderId: string) => (await server.post('/standIn/pay', undefined, { orderId })).code

async function claim(orderId: string, userCode = STUDENT) {
  const notified = await server.post('/api/MemberRule/CallApplePayNotify', userCode, { orderId })
  const confirmed = await server.post('/api/MemberRule/PaySuccessCallback', userCode, { payOrderId: orderId })
  return [notified.code, confirmed.code, accountOf(userCode)!.isVip]
}

test('only an issued and paid order buys a membership, for its payer, once', async () => {
  expect(await claim('A1')).toEqual([201, 201, '0'])
  const orderId = await order()
  // An issued but unpaid order answers 202, while an unknown one above answers 201.
  expect(await claim(orderId)).toEqual([202, 202, '0'])
  expect([await pay(orderId), await pay(orderId)]).toEqual([200, 201])
  // To another user a paid order looks just like one that doesn't exist.
  expect(await claim(orderId, PRINCIPAL)).toEqual([201, 201, '0'])
  expect(await claim(orderId)).toEqual(['SUCCESS', 200, '1'])
  // Taking the membership away shows that the repeated claim succeeds without delivering a second
  // time.
  await server.post('/test/set', undefined, { userCode: STUDENT, isVip: '0' })
  expect(await claim(orderId)).toEqual(['SUCCESS', 200, '0'])
})

test('the order of another product buys no membership', async () => {
  const orderId = defineProduct('pencil', () => undefined).issue(STUDENT, 1)
  await pay(orderId)
  expect(await claim(orderId)).toEqual([201, 201, '0'])
})

test('an unpaid order expires, a paid one waits', async () => {
  const [unpaid, paid] = [await order(), await order()]
  await pay(paid)
  await server.advance(HOUR)
  expect(await pay(unpaid)).toBe(201)
  await server.advance(30 * DAY)
  // Issuing an order deletes the expired unpaid ones, so this checks that the paid order outlives
  // that clean-up.
  await order()
  expect(await claim(paid)).toEqual(['SUCCESS', 200, '1'])
})
