/*
 * Answers the wallet's requests by handing them to the ledger, the accounts, the sales and the
 * withdrawals, with the owner always taken from `user`, not from a field. The balance and the
 * estimate come in cents and are divided by 100 here; the month's ledger and the orders are
 * already in yuan.
 */
import contract from '@contract/wallet'
import { withdrawConfig } from '@contract/wallet/limits'
import { now } from '../../kernel/clock'
import { file, implement, ok } from '../../kernel/endpoint'
import { textPage } from '../../kernel/markup'
import { defineTestSetter } from '../../kernel/testControls'
import { addBankAccount, confirmedIdentityOf, deleteBankAccount, listBankAccounts } from './bankAccounts'
import { paidCoursesOf, salesOf } from './courseSales'
import { balanceOf, bookEntry, earningsOf, monthLedgerOf, TEACHER_PERCENT } from './ledger'
import { withdraw } from './withdrawals'

/**
 * The percentage and the limits are filled in from constants; the other statements are plain text
 * and have to be kept in step by hand.
 */
const rules = `## 入账
学员购买付费课程后，实付金额的${TEACHER_PERCENT}%即时计入您的钱包，可在“历史记录”中查看每一笔订单。
钱包中的金额均为税前收益。
## 提现
单次提现最低${withdrawConfig.minAmount}元，最高${withdrawConfig.maxAmount}元，且不能超过可提现余额。
提交申请后，提现金额即从余额中扣除；审核结果将通过系统消息通知您。
工作日提现，1-3个工作日内到账；周末及节假日顺延至工作日处理。
审核未通过的提现，金额将全额退回钱包。
## 提现账户
完成实名认证后，只能添加本人名下的银行卡。删除账户不影响已经提交的提现。`

// A balance is a sum with no row to overwrite, so the difference is booked: from 200 to 350.5 yuan
// that is 35050 - 20000 = 15050 cents. Lowering it books a negative bonus.
defineTestSetter('walletBalance', (owner, yuan) => {
  const cents = Math.round(Number(yuan) * 100) - balanceOf(owner)
  bookEntry({ owner, kind: 'creatorBonus', cents, createdAt: now() })
})

export default implement(contract, {
  'GET /GetTeacherEarnings': ({ user }) => ok({ Amount: balanceOf(user.userCode) / 100 }),

  'GET /GetTeacherEstimatedEarnings': ({ fields: { date, periodType }, user }) =>
    ok({ estimatedEarnings: earningsOf(user.userCode, date, periodType === 'Day' ? 'day' : 'month') / 100 }),

  'POST /GetUserEarningLogByDescription': ({ fields, user }) =>
    ok(monthLedgerOf(user.userCode, fields.month, fields.type)),

  'POST /Withdraw': ({ fields, user }) => {
    // `withdraw` takes cents, so '100.10' in a request has become 10010 by now.
    withdraw(user.userCode, fields.amount, fields.bankID)
    return ok()
  },

  'GET /pages/ruleDescription.html': () => file('text/html; charset=utf-8', textPage('入账与提现规则', rules)),

  'POST /GetUserBankAccount': ({ fields, user }) => ok({ list: listBankAccounts(user.userCode, fields.AccountType) }),

  'POST /AddUserBankAccount': ({ fields: { userCode: _claimed, accountType, ...details }, user }) => {
    // `userCode` is split off above so that it isn't stored with the details; the account goes to
    // the asker.
    addBankAccount(user.userCode, accountType, details)
    return ok()
  },

  'POST /DeleteUserBankAccount': ({ fields, user }) => {
    deleteBankAccount(user.userCode, fields.id)
    return ok()
  },

  'POST /api/CertifiedController/findCertifideList': ({ user }) => {
    const identity = confirmedIdentityOf(user.userCode)
    return ok({ list: identity ? [identity] : [] })
  },

  'GET /GetTeacherCouseList': ({ fields, user }) => ok(paidCoursesOf(user.userCode, fields.page, fields.pageSize)),

  'GET /GetCouseOrderDetailByCouseID': ({ fields, user }) => ok(salesOf(user.userCode, fields.couseID)),
})
