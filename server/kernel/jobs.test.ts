/*
 * Tests the clock controls, scheduled jobs and reviews by moving the server's clock instead of
 * waiting. The jobs defined here write to `done`, whose order shows what ran and when; each test
 * starts with an empty list and a reset.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { accountOf, updateAccount } from './accounts'
import { HOUR, localTime, MINUTE, now } from './clock'
import { defineJob, defineReview } from './jobs'
import { testServer } from './testServer'

const STUDENT = '100101'
const { post } = await testServer()
const control = (name: string, body?: object) => post(`/test/${name}`, undefined, body)
const advance = (milliseconds: number) => control('clock', { advance: milliseconds })

let done: string[] = []
beforeEach(async () => {
  done = []
  await control('reset')
})

const remind = defineJob('remind', (subject) => {
  done.push(subject)
  // Reschedules another job while the round that would run it is under way.
  if (subject === 'postponer') remind('postponed', now() + HOUR)
})

/**
 * Notes each decision with its subject, which arrives as text even when a number was submitted.
 */
const submit = defineReview('essay', {
  approve: (subject) => done.push(`${subject} approved`),
  refuse: (subject, reason) => done.push(`${subject} refused: ${reason}`),
})

test('the clock is set, advanced and reset', async () => {
  // The time is set before it is advanced: 08:00 and an hour make 09:00.
  await control('clock', { time: '2040-03-01 08:00:00', advance: HOUR })
  expect(localTime()).toMatch(/^2040-03-01 09:/)
  expect(await control('clock', { time: 'soon' })).toMatchObject({ code: 201 })
  await control('reset')
  expect(localTime()).not.toMatch(/^2040/)
})

test('jobs run once, in order, at the last time that they were given', async () => {
  // After four hours both this job and 'postponer' are due. The latter runs first and moves this
  // one to about hour five, so it is skipped until the second advance.
  remind('postponed', now() + 3 * HOUR)
  remind('postponer', now() + 2 * HOUR)
  remind('first', now() + HOUR)
  await advance(4 * HOUR)
  expect(done).toEqual(['first', 'postponer'])
  await advance(4 * HOUR)
  expect(done).toEqual(['first', 'postponer', 'postponed'])
})

test('a request that comes while many jobs are due waits for few of them', async () => {
  let doneBefore: Promise<number> | undefined
  // The request is sent from the earliest job, with 500 others due behind it; `doneBefore` is how
  // many of those had run when it was answered.
  const ask = defineJob('ask', () => (doneBefore = control('revoke').then(() => done.length)))
  ask('', now() + HOUR)
  for (let subject = 0; subject < 500; subject++) remind(subject, now() + 2 * HOUR)
  await advance(3 * HOUR)
  expect(done).toHaveLength(500)
  expect(await doneBefore).toBeLessThan(100)
})

test('a failed job is rolled back, holds up no other and is tried again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  // Only the first run throws, and `updateAccount` has already been called by then, so there is a
  // change to roll back.
  const work = vi.fn().mockImplementationOnce(() => JSON.parse('?'))
  defineJob('rename', (nickname) => work(updateAccount(STUDENT, { nickname })))('小棠', now() + HOUR)
  remind('other', now() + 2 * HOUR)
  await advance(2 * HOUR)
  expect([accountOf(STUDENT)!.nickname, done]).toEqual(['晓棠', ['other']])
  // A failed job is due again a minute later.
  await advance(MINUTE)
  expect(accountOf(STUDENT)!.nickname).toBe('小棠')
})

test('a review is approved unless it is held or refused', async () => {
  submit(1)
  await advance(MINUTE)
  // A held review puts itself back as due now, so it is looked at again in each round until the
  // policy changes.
  await control('reviews', { kind: 'essay', outcome: 'hold' })
  submit(2)
  await advance(HOUR)
  expect(done).toEqual(['1 approved'])
  // Without a kind the policy replaces all others, including the hold on 'essay'.
  await control('reviews', { outcome: 'refuse', reason: '跑题' })
  expect(done).toEqual(['1 approved', '2 refused: 跑题'])
})
