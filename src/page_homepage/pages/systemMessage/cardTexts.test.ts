/*
 * Checks the texts, detail rows and times of system message cards. The messages are partial
 * objects cast to the full type, so the tests also show which fields a text can do without.
 */
import { expect, it } from 'vitest'
import { dayjs } from '@/utils/timeUtils'
import type { SystemMessage } from '@contract/notices'
import { systemMessageTypes } from '@contract/notices/systemMessageTypes'
import { cardBody, cardDetails, cardTime, cardTitle } from './cardTexts'

const bodyOf = (message: object) =>
  cardBody(message as SystemMessage)
    .map(({ text }) => text)
    .join('')
const rowsOf = (message: object) => cardDetails(message as SystemMessage).map(({ label, value }) => label + value)

it.each([
  ['2026-12-26 09:05:00', '9:05'],
  ['2026-12-25 21:30:00', '昨天 21:30'],
  ['2026-12-24 21:30:00', '星期四 21:30'],
  ['2026-03-05 09:05:00', '3月5日'],
  ['2023-03-05 09:05:00', '2023年3月5日 9:05'],
])('a card of %s shows %s', (time, text) => {
  // The current time is passed in, so the expected texts don't depend on the day the test runs.
  expect(cardTime(time, dayjs('2026-12-26 10:00'))).toBe(text)
})

it('a record without its exam shows no "undefined", and an unknown type no body', () => {
  // Each known type is tried with nothing but its number, so a template that inserts an absent
  // field unguarded fails here.
  for (const { number: messageType } of Object.values(systemMessageTypes))
    expect(bodyOf({ messageType })).not.toMatch(/undefined|Invalid/)
  expect([cardTitle({ messageType: 99 } as SystemMessage), bodyOf({ messageType: 99 })]).toEqual(['未知消息类型', ''])
})

it('a judge is told how many examinees the notice is about, and the first names', () => {
  const message = {
    messageType: systemMessageTypes.examToScore.number,
    examineeCount: 2,
    artExamination: {
      certifiedType: '1001',
      studentList: [{ examinationNickName: '晓棠' }, { examinationNickName: '阿澈' }],
    },
  }
  expect(bodyOf(message)).toBe('参考人员晓棠, 阿澈已经完成考试录制，请尽快前往进行评分。')
  expect(rowsOf(message)).toEqual(['人员数量：2位', '名单：晓棠、阿澈'])
  // Only two names are known for 30 examinees, so the total is appended; with a count of 2 it is
  // left out.
  expect(rowsOf({ ...message, examineeCount: 30 })).toEqual(['人员数量：30位', '名单：晓棠、阿澈等30人'])
  const messageType = systemMessageTypes.examNotRecorded.number
  expect(bodyOf({ messageType, isCertifiedType: '1001' })).toContain('提醒人员录制')
})
