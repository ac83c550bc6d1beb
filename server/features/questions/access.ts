import { schoolsOf } from '../school/members'
import { BANK_SCHOOL_ID, questionOf, type BankQuestion } from './bank'

/** Whether the named school has a bank of its own and the user belongs to it. */
export const mayUseSchoolBank = (userCode: string, schoolID: string) =>
  schoolID === BANK_SCHOOL_ID && schoolsOf(userCode).some((school) => school.schoolID === schoolID)

/** A test for many questions, which looks the user's schools up at most once. */
export function readableBy(userCode: string) {
  let isMember: boolean | undefined
  return ({ bank }: BankQuestion) => bank === 'general' || (isMember ??= mayUseSchoolBank(userCode, BANK_SCHOOL_ID))
}

/** For an id from outside: to anybody but its members, a school's question does not exist. */
export function readableQuestion(userCode: string, id: string | number) {
  const question = questionOf(id)
  return question && readableBy(userCode)(question) ? question : undefined
}
