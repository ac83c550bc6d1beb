/*
 * Creates exams and manages the rooms around them: joining, adding people, lists, deletion and
 * reminders from judges. Who may enter is decided by the admission functions; the handlers here
 * check the request, pick the right one and set up what a new exam needs, namely its creator's
 * entry, its reminders and the later deletion of its videos. Requests that name a room by its code
 * count towards the user's limit of look-ups.
 */
import { randomInt } from 'node:crypto'
import dayjs from 'dayjs'
import { and, asc, desc, eq, gte, lt, or } from 'drizzle-orm'
import { rooms } from '@contract/exams'
import { Identity } from '@contract/identities'
import { localTime, MINUTE, now } from '../../../kernel/clock'
import { db } from '../../../kernel/database'
import { implement, offsetOf, ok, refuse } from '../../../kernel/endpoint'
import { defineLimit, spendLimits } from '../../../kernel/limits'
import { deleteExamMessages } from '../../notices/systemMessages'
import { specialties } from '../../profile/dictionaries'
import { addPerson, insertEntry, joinRoom, lookUpRoom, requireRoom, roomByCode, usesExamRooms } from '../admission'
import { EXAMINEE, findEntry, findExam, JUDGE, requireExam, requireJudge, updateEntry } from '../entries'
import { examineesWithoutVideo, notifyEntries, scheduleReminders } from '../reminders'
import { examEntries, exams } from '../tables'
import { testRoles } from '../testSetters'
import { deleteVideosOf, scheduleVideoDeletion } from '../videos'
import { endOf, examFor, examRecordOf } from '../views'

/**
 * Sent in place of an exam's id when the user joins with a room code.
 */
const BY_ROOM_CODE = -1
const FINISHED = '1'

/**
 * Counted per exam, so all its judges share the three reminders.
 */
const reminders = defineLimit(3, 10 * MINUTE)

/**
 * Draws again until `find` returns nothing. The lower bound keeps the first digit from being 0: 9
 * digits run from 100000000 to 999999999. `randomInt` accepts only ranges below 2 ** 48, which 14
 * digits still meet and 15 would not.
 */
function unusedNumber(digits: number, find: (candidate: number) => unknown): number {
  const candidate = randomInt(10 ** (digits - 1), 10 ** digits)
  return find(candidate) ? unusedNumber(digits, find) : candidate
}

export default implement(rooms, {
  'POST /artExaminationController/AddExamination': ({ fields, user }) => {
    const { examinationName, specialID, startTime, totalTime, roomPassword, gradePattern } = fields
    if (!usesExamRooms(user)) refuse('学校账号不能创建线上考试')
    if (!specialties.some(({ ID }) => ID === specialID)) refuse('请选择考试类型')
    // Writing the parsed time out again must give the same text. That catches days that don't
    // exist, such as 30 February, which roll over into March, and keeps the stored text in the one
    // form that `hasStarted` can compare.
    if (localTime(dayjs(startTime).valueOf()) !== startTime || !dayjs(startTime).isValid()) refuse('请选择开始时间')
    const endsAt = endOf(startTime, totalTime)
    if (endsAt <= now()) refuse('考试结束时间已过，请重新选择开始时间')
    // The room code has 9 to 12 digits, as `randomInt` excludes its upper bound. `certifiedType`
    // keeps the creator's identity, which later tells a student's room from a teacher's.
    const exam = db
      .insert(exams)
      .values({
        id: unusedNumber(14, findExam),
        roomCode: String(unusedNumber(randomInt(9, 13), (code) => roomByCode(String(code)))),
        creator: user.userCode,
        certifiedType: user.identity,
        examinationName,
        specialID,
        startTime,
        totalTime,
        endsAt,
        roomPassword,
        gradePattern,
      })
      .returning()
      .get()
    // Bypasses `admit`, which would refuse a student as examinee in their own room.
    insertEntry(exam.id, user.userCode, user.identity === Identity.teacher ? JUDGE : EXAMINEE)
    scheduleReminders(exam)
    scheduleVideoDeletion(exam)
    return ok(exam.id)
  },

  'POST /artExaminationController/AddArtExaminationUser': ({ fields, user }) => {
    const isJoining = fields.examinationID === BY_ROOM_CODE
    // Joining by code needs the room's password; adding by id needs the rights that `addPerson`
    // checks.
    const exam = isJoining ? requireRoom(fields.roomCode, user) : requireExam(fields.examinationID)
    if (isJoining) joinRoom(exam, user, fields.isCertifiedType, fields.roomPassword)
    else addPerson(exam, user, fields.examinationUserCode, fields.isCertifiedType)
    return ok(exam.id)
  },

  'POST /artExaminationController/queryExaminationID': ({ fields, user }) => ok(examFor(requireExam(fields.id), user)),

  'POST /artExaminationController/getRoomName': ({ fields, user }) =>
    ok(lookUpRoom(fields.roomCode, user)?.examinationName ?? ''),

  'POST /artExaminationController/getRoomUser': ({ fields, user }) => {
    const { id, certifiedType } = requireRoom(fields.roomCode, user)
    return ok({ certifiedType, number: findEntry(id, user.userCode) ? '1' : '0' })
  },

  'POST /artExaminationController/ListExamination': ({ fields: { page, size, isFinish }, user }) => {
    // Somebody who has handed in is told to look for the result among the finished exams.
    const isFinished = or(lt(exams.endsAt, now()), eq(examEntries.isHandedIn, true))
    // An exam that is handed in but still running appears in both lists. Finished exams come
    // latest first, the others earliest first. If `isFinish` is undefined, the condition drops out
    // and both kinds are listed in ascending order.
    const [isWanted, direction] = isFinish === FINISHED ? [isFinished, desc] : [gte(exams.endsAt, now()), asc]
    const rows = db
      .select()
      .from(examEntries)
      .innerJoin(exams, eq(exams.id, examEntries.examId))
      .where(and(eq(examEntries.userCode, user.userCode), eq(examEntries.isHidden, false), isFinish && isWanted))
      .orderBy(direction(exams.startTime), direction(examEntries.id))
      .limit(size)
      .offset(offsetOf(page, size))
      .all()
    return ok({ ArtExaminationList: rows.map((row) => examRecordOf(row.exams, row.examEntries)) })
  },

  'POST /artExaminationController/deleteArtMyExamination': ({ fields, user: { userCode } }) => {
    const exam = findExam(fields.examinationID)
    // An exam that is already gone counts as deleted, so the request can be repeated.
    if (!exam) return ok()
    const { id, creator } = exam
    // The creator deletes the exam for everybody. The entries go with its row, so that row is
    // deleted last.
    if (creator === userCode) {
      deleteVideosOf(id)
      deleteExamMessages(id)
      db.delete(exams).where(eq(exams.id, id)).run()
    } else {
      // Anybody else only hides their own entry, which `joinRoom` can show again.
      updateEntry(findEntry(id, userCode) ?? refuse('您没有参加这场考试', 202), { isHidden: true })
      deleteExamMessages(id, userCode)
    }
    return ok()
  },

  'POST /artExaminationController/GetCertifiedType': ({ fields, user: { userCode } }) =>
    ok(testRoles.get(userCode) ?? Number(findEntry(Number(fields.examinationID) || 0, userCode)?.role ?? 0)),

  'POST /artExaminationController/allPostUserMsg': ({ fields: { id }, user }) => {
    requireJudge(id, user.userCode, '您不是老师，无法提醒考生')
    if (requireExam(id).endsAt < now()) refuse('考试已结束', 202)
    // Spent only after the other checks, so a refused request uses up no reminder.
    spendLimits([reminders(String(id))], '已经提醒过考生')
    notifyEntries(examineesWithoutVideo(id), 'examNotRecorded')
    return ok()
  },
})
