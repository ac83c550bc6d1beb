/*
 * Reads a teacher's earnings, courses and orders, and manages withdrawals and the accounts they
 * are paid to. A withdrawal names its account by `bankID`. The session supplies the user code
 * where a request carries one.
 */
import type { Attempt } from '@/utils/attempt'
import { $get, $submitForm, listOf, recordOf, sendRequest } from '@/utils/request'
import { currentUser } from '@/utils/session'
import type { FieldsOf } from '@contract/api'
import type { AccountType } from '@contract/wallet/accountTypes'

export const getTeacherEarnings = () =>
  recordOf(sendRequest({ url: '/GetTeacherEarnings', method: 'GET', isQuiet: true }))

export const getTeacherEstimatedEarnings = (fields: FieldsOf<'GET /GetTeacherEstimatedEarnings'>) =>
  recordOf($get('/GetTeacherEstimatedEarnings', fields))

export const getMonthLedger = (data: FieldsOf<'POST /GetUserEarningLogByDescription'>) =>
  recordOf(sendRequest({ url: '/GetUserEarningLogByDescription', data }))

/**
 * The amount stays text, which spares it rounding as a floating-point number.
 */
export const requestWithdrawal = (amount: string, bankID: number, attempt: Attempt) =>
  sendRequest({ url: '/Withdraw', data: { amount, bankID }, attempt, isQuiet: true })

/**
 * Undefined when there is no record to take the list from.
 */
export const getUserBankAccount = async (AccountType: AccountType) =>
  (await recordOf($submitForm('/GetUserBankAccount', { UserCode: currentUser()?.userCode, AccountType }), 'list'))?.list

/**
 * The session's code is written after the form's fields, so it replaces a `userCode` in the form.
 */
export const addBankAccount = (form: FieldsOf<'POST /AddUserBankAccount'>, attempt: Attempt) =>
  sendRequest({
    url: '/AddUserBankAccount',
    data: { ...form, userCode: currentUser()?.userCode },
    attempt,
    isQuiet: true,
  })

export const deleteBankAccount = (id: number, accountType: string) =>
  sendRequest({ url: '/DeleteUserBankAccount', data: { id, accountType }, isQuiet: true })

/** Null until the name is confirmed. */
export async function getCertifiedIdentity() {
  const data = { page: 1, size: 10, checkUserCode: currentUser()?.userCode }
  const sent = sendRequest({ url: '/api/CertifiedController/findCertifideList', data, isQuiet: true })
  const found = await recordOf(sent, 'list')
  // Three outcomes: no record is handed on as it is, an empty list gives null, otherwise the first
  // entry counts.
  return found && (found.list[0] ?? null)
}

/**
 * Asks for a single page of 100, so a longer list would be cut off there.
 */
export const getTeacherCourses = () => listOf($get('/GetTeacherCouseList', { page: 1, pageSize: 100 }), 'ID', 'title')

/** Of all courses, without `couseID`. */
export const getCourseOrders = (couseID: number | '' = '') =>
  listOf($get('/GetCouseOrderDetailByCouseID', { couseID }), 'Id')
