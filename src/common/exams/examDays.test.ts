/*
 * Checks the grouping by day and the half hour before a start against a fixed moment, so the
 * results don't depend on the clock.
 */
import { expect, it } from 'vitest'
import { dayjs } from '@/utils/timeUtils'
import { groupByDay, isStartingSoon } from './examDays'

/**
 * Close to midnight, so that calendar days and elapsed time differ: 00:10 is 40 minutes away and
 * yet tomorrow.
 */
const now = dayjs('2026-12-26 23:30')
const exam = (startTime: string) => ({
  id: Date.parse(startTime),
  examinationName: '',
  startTime,
  endTime: '',
  roomCode: '',
  isCertifiedType: '1',
})

it('sorts today first, then future days, then past days', () => {
  const exams = [
    '2026-12-24 09:00',
    '2026-12-25 09:00',
    '2026-12-29 09:00',
    '2026-12-27 00:10',
    '2026-12-26 08:00',
    '2026-12-27 18:00',
  ]
  expect(groupByDay(exams.map(exam), now).map(({ dateLabel, exams: list }) => `${dateLabel} ${list.length}`)).toEqual([
    '今天 12月26日 1',
    '明天 12月27日 2',
    '周二 12月29日 1',
    '周五 12月25日 1',
    '周四 12月24日 1',
  ])
})

it('an exam starts soon in its last half hour', () => {
  expect(
    ['23:30', '23:31', '00:00', '00:01'].map((time) =>
      isStartingSoon(exam(`2026-12-${time < '12' ? 27 : 26} ${time}`), now),
    ),
  ).toEqual([false, true, true, false])
})
