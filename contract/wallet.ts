import * as v from 'valibot'
import { data, endpoint, publicFile } from './endpoint'
import { cents, integer, oneOf, optional, optionalText, pageNumber, pageSize, paging, text } from './fields'

/** In yuan. The back end sends numbers; the app also reads numeric text. */
export type Amount = number | string

/** A month's entries of one type and status. Expenses are negative. */
export interface LedgerGroup {
  Description: string
  Status: string
  TotalIncome: Amount
  TotalExpense: Amount
  RecordCount: number
}

export interface MonthLedger {
  totalIncome: Amount
  totalExpense: Amount
  resultList: LedgerGroup[]
}

export interface BankAccountRecord {
  Id: number
  AccountType: string
  AccountName: string
  BankName: string
  BankBranch: string
  /** Masked: the whole number never leaves the back end. */
  BankCardNumber: string
  AliPayAccount: string
  WeChatAccount: string
}

export interface TeacherCourse {
  ID: number
  CouseID: number
  title: string
}

export interface CourseOrder {
  Id: number
  CourseName: string
  UserName: string
  CreatedAt: string
  TeacherEarnings: Amount
  ActualAmount: Amount
  isRecorded: boolean
}

const accountType = oneOf('银行卡', '支付宝', '微信')
const detail = v.pipe(optionalText(), v.trim())

/** Everything here is the asker's own, whichever user code is sent. */
export default {
  'GET /GetTeacherEarnings': endpoint({}, data<{ Amount: Amount }>()),
  'GET /GetTeacherEstimatedEarnings': endpoint(
    { date: v.pipe(text(), v.regex(/^\d{4}-\d\d(-\d\d)?$/)), periodType: oneOf('Day', 'Month') },
    data<{ estimatedEarnings: Amount }>(),
  ),
  'POST /GetUserEarningLogByDescription': endpoint(
    { type: oneOf('income', 'expense'), month: v.pipe(text(), v.regex(/^\d{4}-\d\d$/)) },
    data<MonthLedger>(),
  ),
  'POST /Withdraw': endpoint({ amount: cents('提现金额格式不正确'), bankID: integer() }, data(), { once: true }),
  'GET /pages/ruleDescription.html': publicFile({}),

  'POST /GetUserBankAccount': endpoint(
    { UserCode: optionalText(), AccountType: accountType },
    data<{ list: BankAccountRecord[] }>(),
  ),
  'POST /AddUserBankAccount': endpoint(
    {
      userCode: optionalText(),
      accountType,
      accountName: detail,
      bankName: detail,
      bankBranch: detail,
      bankCardNumber: detail,
      bankReservedPhone: detail,
      idCardNumber: detail,
      aliPayAccount: detail,
      weChatAccount: detail,
    },
    data(),
    { once: true },
  ),
  'POST /DeleteUserBankAccount': endpoint({ id: integer(), accountType: optionalText() }, data()),
  /** Empty until the real name is confirmed. */
  'POST /api/CertifiedController/findCertifideList': endpoint(
    { ...paging, checkUserCode: optionalText() },
    data<{ list: { name: string; idCardNub: string }[] }>(),
  ),

  /** The courses that have a price or have been sold. */
  'GET /GetTeacherCouseList': endpoint({ page: pageNumber, pageSize: pageSize(100) }, data<TeacherCourse[]>()),
  /** An empty `couseID` stands for all courses. */
  'GET /GetCouseOrderDetailByCouseID': endpoint({ couseID: optional(integer()) }, data<CourseOrder[]>()),
}
