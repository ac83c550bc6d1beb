/*
 * Checks the sign-up button and the check-in card together, over one activity day. Each row
 * changes a few fields of the fixture and names the time, the expected button and the expected
 * card.
 */
import { expect, it } from 'vitest'
import { activity as record } from '@/common/activities/activity.fixture'
import { normalizeActivityData } from '@/common/activities/normalize'
import type { ActivityDetailRecord } from '@contract/activities'
import { checkInCardOf, signupButtonOf } from './detail'

/**
 * Without a zone the text is read as local time.
 */
const at = (time: string) => new Date(`2030-05-01T${time}`)
const registered = { registrationStatus: 'Registered' } as const

// A button that can't be pressed is written with "disabled" after its text, and undefined means
// that the element is absent. The rows at 10:00 show the two taking turns: the open check-in card
// replaces the button, and without required check-in the button is back.
it.each<[string, Partial<ActivityDetailRecord>, string | undefined, string | undefined]>([
  ['08:00', {}, '立即报名', undefined],
  ['08:00', { registrationStatus: 'Cancelled' }, '立即报名', undefined],
  ['08:00', { enrollCount: 5 }, '名额已满 disabled', undefined],
  ['08:00', { ...registered, enrollCount: 5 }, '取消报名', undefined],
  ['08:00', { status: 'Cancelled' }, undefined, undefined],
  ['09:01', {}, '报名已截止 disabled', undefined],
  ['09:01', registered, '取消报名 disabled', undefined],
  ['10:00', registered, undefined, 'open'],
  ['10:00', { ...registered, requireCheckIn: false }, '已报名 disabled', undefined],
  ['12:30', registered, undefined, 'closed'],
  ['14:00', { registrationStatus: 'Attended' }, undefined, 'done'],
])('at %s with %o: button %s, check-in card %s', (time, changes, buttonText, card) => {
  // The changes are merged before normalizing, so derived fields follow them too.
  const [activity, now] = [normalizeActivityData({ ...record, ...changes }), at(time).getTime()]
  const button = signupButtonOf(activity, now)
  // `&&` lets an absent button through as undefined, which the rows expect as such.
  expect(button && button.text + (button.isDisabled ? ' disabled' : '')).toBe(buttonText)
  expect(checkInCardOf(activity, now)).toBe(card)
})
