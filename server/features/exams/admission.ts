/*
 * Decides who gets into an exam's room and in which role. People come in with a room code and
 * password through `joinRoom`, or are added by user code through `addPerson`; both end in `admit`,
 * which checks the identity and the limits for examinees before `insertEntry` writes the row. The
 * code relies on `refuse` not returning, so whatever follows it can take the check as passed.
 */
import { eq } from 'drizzle-orm'
import type { ExamRole } from '@contract/exams'
import { Identity } from '@contract/identities'
import { findAccount, type Account } from '../../kernel/accounts'
import { MINUTE, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { checkLimits, defineLimit, spendLimits } from '../../kernel/limits'
import { accounts } from '../../kernel/tables'
import { issueUploadKey } from '../recording/uploadKeys'
import { entriesOf, EXAMINEE, findEntry, isJudge, isOpenToJudge, JUDGE, updateEntry } from './entries'
import { notifyEntries } from './reminders'
import { examEntries, exams, type ExamRow } from './tables'

const MAX_EXAMINEES = 100
/** The creator and five more. */
const MAX_INVITED_JUDGES = 6

const lookUps = defineLimit(60, MINUTE)
const wrongPasswords = defineLimit(10, 10 * MINUTE)

export const roomByCode = (roomCode: string) => db.select().from(exams).where(eq(exams.roomCode, roomCode)).get()

/** For a code that a user typed: nobody may try codes in bulk. */
export function lookUpRoom(roomCode: string, user: Account) {
  spendLimits([lookUps(user.userCode)])
  return roomByCode(roomCode)
}

export const requireRoom = (roomCode: string, user: Account) =>
  lookUpRoom(roomCode, user) ?? refuse('房间不存在，请检查房间号', 202)

export const usesExamRooms = ({ identity }: Account) => Object.values(Identity).includes(identity)

/**
 * Checks nothing itself, so callers must have settled that the person may have this role. Judges
 * hand in no video and get an empty upload key.
 */
export function insertEntry(examId: number, userCode: string, role: ExamRole) {
  const uploadKey = role === EXAMINEE ? issueUploadKey(userCode, 'video') : ''
  return db.insert(examEntries).values({ examId, userCode, role, uploadKey }).returning().get()
}

function admit(exam: ExamRow, person: Account, role: ExamRole) {
  if (!usesExamRooms(person)) refuse('学校账号不能参加线上考试', 202)
  if (role === JUDGE && person.identity !== Identity.teacher) refuse('评委不能添加考生身份', 202)
  if (role === EXAMINEE) {
    // In a student's room the creator stays the only examinee.
    if (exam.certifiedType === Identity.student) refuse('学生创建的考试不能加入其他考生', 202)
    if (exam.endsAt < now()) refuse('考试已结束', 202)
    // The hundredth examinee still gets in; the next is refused.
    if (entriesOf(exam.id, EXAMINEE).length >= MAX_EXAMINEES) refuse(`考生最多${MAX_EXAMINEES}人`, 202)
  }
  return insertEntry(exam.id, person.userCode, role)
}

/**
 * Somebody who is in the room already keeps the role. Every examinee sees the code, so after the end it admits nobody to
 * the published results; only a student's room goes on taking judges, who usually score then.
 */
export function joinRoom(exam: ExamRow, user: Account, role: ExamRole, password: string) {
  const guesses = wrongPasswords(user.userCode)
  // Checked before the password is compared, so a user who has used up the wrong guesses is turned
  // away even with the right one.
  checkLimits([guesses], '密码错误次数过多')
  if (exam.roomPassword && exam.roomPassword !== password) {
    guesses.add()
    refuse(password ? '房间密码错误' : '请输入房间密码', 202)
  }
  const entry = findEntry(exam.id, user.userCode)
  // The role asked for is ignored here. Showing the entry again brings an exam back to the list of
  // somebody who had removed it.
  if (entry) return updateEntry(entry, { isHidden: false })
  const isAwaited = role === JUDGE && isOpenToJudge(exam, user)
  if (exam.endsAt < now() && !isAwaited) refuse('考试已结束，不能再加入', 202)
  admit(exam, user, role)
}

/** Adding somebody again changes nothing, so a request can be repeated. */
export function addPerson(exam: ExamRow, user: Account, userCode: string, role: ExamRole) {
  const isSelf = userCode === user.userCode
  // The creator may add anybody in either role and a judge may add examinees. Apart from that,
  // only a teacher may add themselves as judge, in a student's room.
  const isAllowed =
    exam.creator === user.userCode ||
    (role === EXAMINEE ? isJudge(exam.id, user.userCode) : isSelf && isOpenToJudge(exam, user))
  if (!isAllowed) refuse('您没有权限添加考试人员', 202)

  const present = findEntry(exam.id, userCode)
  if (present?.role === role) return
  if (present) refuse(`该用户已经是${present.role === JUDGE ? '评委' : '考生'}，不能重复添加`, 202)
  // Teachers who add themselves to a student's room are not held to this maximum.
  if (role === JUDGE && !isSelf && entriesOf(exam.id, JUDGE).length >= MAX_INVITED_JUDGES)
    refuse('最多添加5位评委', 202)

  const entry = admit(exam, findAccount(eq(accounts.userCode, userCode)) ?? refuse('未找到相关用户', 202), role)
  if (!isSelf) notifyEntries([entry], role === JUDGE ? 'judgeInvitation' : 'examInvitation')
}
