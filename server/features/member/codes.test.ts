/*
 * Tests invitation and exchange codes through the HTTP endpoints, on the demo accounts. Within a
 * test the steps build on each other: later refusals depend on the binding or redemption that
 * succeeded before, so their order matters.
 */
import { expect, test } from 'vitest'
import { accountOf } from '../../kernel/accounts'
import { testServer } from '../../kernel/testServer'
import { PRINCIPAL, STUDENT } from '../account/demoAccounts'

test('an invitation code binds once, never to oneself or in a circle', async () => {
  const { post } = await testServer()
  const invitationOf = async (userCode: string) => (await post('/api/Member/invitation', userCode)).data
  const bind = async (userCode: string, code: string) =>
    (await post('/api/Member/bindInviteCode', userCode, { code })).message
  const { inviteCode } = await invitationOf(PRINCIPAL)

  expect(await bind(PRINCIPAL, inviteCode)).toBe('不能绑定自己的邀请码')
  expect(await bind(STUDENT, 'NOBODY')).toContain('邀请码不存在')
  // Spaces and lower case must not matter; the inviter's name below shows that the binding worked.
  await bind(STUDENT, ` ${inviteCode.toLowerCase()} `)
  expect((await invitationOf(STUDENT)).inviter.nickname).toBe('周校长')
  expect(await invitationOf(PRINCIPAL)).toMatchObject({ inviteCode, invitedCount: 1 })
  expect(await bind(STUDENT, 'LS6P9Q')).toBe('您已绑定过邀请码')
  // The principal has already invited the student, so binding the other way round would close a
  // circle.
  expect(await bind(PRINCIPAL, 'XT8K2M')).toBe('不能绑定您邀请的好友的邀请码')
})

test('the exchange code makes each user a member once, and guessing is stopped', async () => {
  const { post } = await testServer()
  const redeem = (userCode: string, code: string) => post('/api/Member/redeem', userCode, { code })

  expect((await redeem(STUDENT, 'WRONG')).code).toBe(202)
  // A wrong code must leave the membership untouched.
  expect(accountOf(STUDENT)!.isVip).toBe('0')
  await redeem(STUDENT, 'tolvar2026')
  expect(accountOf(STUDENT)!.isVip).toBe('1')
  // In upper case it is still the same code, so this is a second use.
  expect((await redeem(STUDENT, 'TOLVAR2026')).message).toBe('您已使用过该兑换码')
  expect((await redeem(PRINCIPAL, 'TOLVAR2026')).code).toBe(200)

  // Twenty wrong guesses use up this user's allowance, so even the right code is then turned down.
  for (let guess = 0; guess < 20; guess++) await redeem('100000', `GUESS${guess}`)
  expect((await redeem('100000', 'TOLVAR2026')).message).toContain('操作过于频繁')
})
