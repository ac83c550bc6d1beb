/*
 * Sends an evening notice to users who asked for one and have not signed in that day. Each run of
 * the job schedules the next, so one call from setSignInReminder keeps it going until the setting
 * is off or the account is cancelled.
 */
import dayjs from 'dayjs'
import { accountOf } from '../../kernel/accounts'
import { now } from '../../kernel/clock'
import { defineJob } from '../../kernel/jobs'
import { sendSystemMessage } from '../notices/systemMessages'
import { pointsAccountOf, updatePointsAccount } from './accounts'
import { localDate } from './dates'
import { signedDatesOf } from './signIns'

const REMINDER_HOUR = 20

function nextReminderTime() {
  const todays = dayjs(now()).startOf('day').hour(REMINDER_HOUR)
  // At exactly 20:00 this gives tomorrow, so a job that runs on the hour does not schedule itself
  // for the same moment again.
  return (todays.isAfter(now()) ? todays : todays.add(1, 'day')).valueOf()
}

const scheduleReminder = defineJob('signInReminder', (userCode) => {
  // Leaving before the rescheduling ends the chain. That is how switching off works, since
  // setSignInReminder only stores the flag.
  if (!pointsAccountOf(userCode).signReminder || accountOf(userCode)!.cancelled) return
  if (!signedDatesOf(userCode).has(localDate())) sendSystemMessage(userCode, 'signInReminder')
  scheduleReminder(userCode, nextReminderTime())
})

/** While it is on, a notice comes in the evening of each day without a sign-in. */
export function setSignInReminder(userCode: string, signReminder: boolean) {
  updatePointsAccount(userCode, { signReminder })
  if (signReminder) scheduleReminder(userCode, nextReminderTime())
}
