import type { Role } from '@/interface/exams'
import { formatRoomCode } from '@/utils/format'
import { Identity } from '@contract/identities'

export const MIN_DIGITS = 9

export const roomDigitsOf = (text: string) => text.replace(/\D/g, '').slice(0, 12)

/** An unfinished code is grouped in threes. */
export const formatRoomNumber = (digits: string) =>
  digits.length >= MIN_DIGITS ? formatRoomCode(digits) : digits.replace(/\d{3}(?=\d)/g, '$& ')

export const isJoinFormValid = (digits: string, password: string) =>
  digits.length >= MIN_DIGITS && /^(.{4,6})?$/.test(password)

/** The role that the user joins in, or "ask"; throws the reason when the room doesn't admit the user. */
export function roleFor(room: { certifiedType: string; number: string }, identity: string): Role | 'ask' {
  const creator = String(room.certifiedType)
  if (!Object.values(Identity).includes(creator)) throw new Error('未知的房间创建者身份')
  if (identity === Identity.teacher)
    return creator === Identity.teacher && String(room.number) === '0' ? 'ask' : 'judge'
  if (identity !== Identity.student) throw new Error('当前身份不能加入线上考试')
  if (creator === Identity.student) throw new Error('学生创建的考试只能由老师作为评委加入')
  return 'examinee'
}
