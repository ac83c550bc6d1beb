/*
 * Registers two controls through which a test plants state for one user: a role, held in a map in
 * memory, and a list of exams, written to the exam tables. The map is emptied on reset.
 */
import dayjs from 'dayjs'
import { eq } from 'drizzle-orm'
import type { ExamListItem } from '@contract/exams'
import { Identity } from '@contract/identities'
import { DAY, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { onReset } from '../../kernel/reset'
import { defineTestSetter } from '../../kernel/testControls'
import { TEACHER } from '../account/demoAccounts'
import { insertEntry } from './admission'
import { EXAMINEE, JUDGE } from './entries'
import { examEntries, exams } from './tables'

export const testRoles = new Map<string, number>()
onReset(() => testRoles.clear())
defineTestSetter('certifiedType', (userCode, role) => testRoles.set(userCode, Number(role)))

/** They count as unfinished whatever their times say, since a test may have set the phone's clock alone. */
defineTestSetter('unfinishedExams', (userCode, list: ExamListItem[]) => {
  // The exam rows stay and just the user's entries go, so an id that was planted before keeps its
  // old exam row.
  db.delete(examEntries).where(eq(examEntries.userCode, userCode)).run()
  for (const { id, examinationName, startTime, endTime, roomCode, isCertifiedType } of list) {
    // An end in the past is lifted to a day from now, while the shown times stay as listed: 09:00
    // to 10:30 still gives a totalTime of 90.
    db.insert(exams)
      .values({
        id,
        examinationName,
        roomCode,
        startTime: dayjs(startTime).format('YYYY-MM-DD HH:mm:ss'),
        totalTime: dayjs(endTime).diff(startTime, 'minute'),
        endsAt: Math.max(dayjs(endTime).valueOf(), now() + DAY),
        creator: TEACHER,
        certifiedType: Identity.teacher,
        specialID: 1,
        gradePattern: 2,
      })
      .onConflictDoNothing({ target: exams.id })
      .run()
    insertEntry(id, userCode, isCertifiedType === JUDGE ? JUDGE : EXAMINEE)
  }
})
