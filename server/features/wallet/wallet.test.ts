/*
 * Exercises the wallet over HTTP: the share of a sale, withdrawals until they are paid or refused,
 * and bank accounts of one user against another. Each test has a fresh server, whose clock,
 * balances and review outcomes are set through `/test/` endpoints. Amounts in requests and replies
 * are in yuan.
 */
import dayjs from 'dayjs'
import { beforeEach, describe, expect, it } from 'vitest'
import type { CourseOrder, LedgerGroup } from '@contract/wallet'
import { MINUTE } from '../../kernel/clock'
import { testServer } from '../../kernel/testServer'
import { STUDENT, TEACHER } from '../account/demoAccounts'

const TEACHERS_CARD = 1

let server: Awaited<ReturnType<typeof testServer>>
beforeEach(async () => void (server = await testServer()))

const balance = async (user = TEACHER) => (await server.get('/GetTeacherEarnings', user)).data.Amount
/**
 * Books the difference as a bonus at the current time, so it also counts as earned on that day.
 */
const setBalance = (walletBalance: number, userCode = TEACHER) =>
  server.post('/test/set', undefined, { userCode, walletBalance })
/**
 * Names the teacher's card whoever asks, which the test with the student's withdrawal needs.
 */
const withdraw = (amount: string, user = TEACHER) => server.post('/Withdraw', user, { amount, bankID: TEACHERS_CARD })
/**
 * An empty id asks for the orders of all the teacher's courses.
 */
const orders = async (couseID: number | '', user = TEACHER): Promise<CourseOrder[]> =>
  (await server.get(`/GetCouseOrderDetailByCouseID?couseID=${couseID}`, user)).data

it('books the share of a purchase once, for the author only, on the local day', async () => {
  // The balance is cleared a day before the sale, so that the entry that clears it stays out of
  // the earnings checked for 2 March.
  await server.post('/test/clock', undefined, { time: dayjs('2040-03-01 00:30').valueOf() })
  await setBalance(0)
  const earned = async (date: string) =>
    (await server.get(`/GetTeacherEstimatedEarnings?date=${date}&periodType=Day`, TEACHER)).data.estimatedEarnings
  // Half an hour past local midnight. In a zone such as UTC+8 it is still 1 March by UTC, so day
  // limits taken in UTC would miss the sale.
  await server.post('/test/clock', undefined, { time: dayjs('2040-03-02 00:30').valueOf() })

  const { orderId } = (await server.post('/api/CouseOrder/create', STUDENT, { couseID: 11 })).data
  await server.post('/standIn/pay', undefined, { orderId })
  await server.post('/api/CouseOrder/confirm', STUDENT, { orderId })
  // Confirming again must not book a second share.
  await server.post('/api/CouseOrder/confirm', STUDENT, { orderId })

  // 70% of 2990 cents is 2093.
  expect([await balance(), await earned('2040-03-02'), await earned('2040-03-03')]).toEqual([20.93, 20.93, 0])
  expect((await orders(11))[0]).toMatchObject({ UserName: '晓棠', ActualAmount: 29.9, TeacherEarnings: 20.93 })
  expect((await orders('')).every(({ isRecorded }) => isRecorded)).toBe(true)
  // The student bought the course but didn't write it, so there are no sales to show.
  expect(await orders(11, STUDENT)).toEqual([])
})

describe('a withdrawal', () => {
  // Looks at March 2040 even after a test has moved the clock to April.
  async function expenses() {
    const { data } = await server.post('/GetUserEarningLogByDescription', TEACHER, {
      type: 'expense',
      month: '2040-03',
    })
    return data.resultList.map((group: LedgerGroup) => [group.Status, group.TotalExpense, group.RecordCount])
  }

  beforeEach(async () => {
    await setBalance(350.5)
    await server.post('/test/clock', undefined, { time: dayjs('2040-03-10').valueOf() })
  })

  // Each amount breaks one rule only: 99.99 and 10000.01 are a cent outside the limits with plenty
  // available, and 350.51 is a cent more than there is.
  it.each([
    ['99.99', 20_000, '提现金额不能少于100元'],
    ['350.51', 350.5, '提现金额不能超过可用余额'],
    ['10000.01', 20_000, '单次提现金额不能超过10000元'],
    ['100.001', 350.5, '提现金额格式不正确'],
    ['-100', 350.5, '提现金额格式不正确'],
  ])('of %s from %d is refused', async (amount, available, message) => {
    await setBalance(available)
    expect([(await withdraw(amount)).message, await balance()]).toEqual([message, available])
  })

  it('never overdraws, however many come at once', async () => {
    // Three times 100.10 from 350.50 leaves 50.20, too little for a fourth, so seven of the ten
    // are refused.
    const replies = await Promise.all(Array.from({ length: 10 }, () => withdraw('100.10')))
    expect(replies.filter(({ code }) => code === 200)).toHaveLength(3)
    expect([await balance(), await expenses()]).toEqual([50.2, [['处理中', -300.3, 3]]])
    // Two steps, because the transfer is scheduled only when the review approves, for a minute
    // after that.
    await server.advance(MINUTE)
    await server.advance(MINUTE)
    expect([await balance(), await expenses()]).toEqual([50.2, [['已到账', -300.3, 3]]])
  })

  it('comes back when it is refused, and is neither income nor expense then, also in a later month', async () => {
    const ledgerOf = async (month: string) =>
      (await server.post('/GetUserEarningLogByDescription', TEACHER, { type: 'income', month })).data
    const before = await ledgerOf('2040-03')
    // Holding the review lets the withdrawal fall in March and its refund in April.
    await server.post('/test/reviews', undefined, { outcome: 'hold' })
    await withdraw('350.50')
    await server.post('/test/clock', undefined, { time: dayjs('2040-04-02').valueOf() })
    await server.post('/test/reviews', undefined, { outcome: 'refuse' })
    await server.advance(MINUTE)
    // The refund restores the balance, while the withdrawal stays listed in March as failed.
    expect([await balance(), await expenses()]).toEqual([350.5, [['提现失败', -350.5, 1]]])
    expect(await ledgerOf('2040-03')).toEqual(before)
    // The refund was booked in April, yet it is not income.
    expect(await ledgerOf('2040-04')).toMatchObject({ totalIncome: 0, totalExpense: 0 })
  })

  it("goes neither to another's account nor to a deleted one", async () => {
    // Enough money for the withdrawal, so that only the card can be the reason for the refusal.
    await setBalance(500, STUDENT)
    expect((await withdraw('100', STUDENT)).code).toBe(202)
    // Deletes nothing, as the card isn't the student's: the teacher's next withdrawal still
    // succeeds and leaves 350.5 - 100 = 250.5.
    await server.post('/DeleteUserBankAccount', STUDENT, { id: TEACHERS_CARD })
    expect([(await withdraw('100')).code, await balance()]).toEqual([200, 250.5])
    await server.post('/DeleteUserBankAccount', TEACHER, { id: TEACHERS_CARD })
    expect([(await withdraw('100')).code, await balance()]).toEqual([202, 250.5])
  })
})

it("adds a card once, in the confirmed name, to the asker's own accounts", async () => {
  // The name here and the `userCode` below are both false claims: the card must end up with the
  // teacher, under the confirmed name.
  const card = { accountType: '银行卡', accountName: '别人', bankCardNumber: '1', bankName: '甲', bankBranch: '乙' }
  const add = (fields: object) => server.post('/AddUserBankAccount', TEACHER, { ...card, userCode: STUDENT, ...fields })
  // Sends the teacher's code whoever asks; the student must still get their own, empty list.
  const list = async (user: string) =>
    (await server.post('/GetUserBankAccount', user, { UserCode: TEACHER, AccountType: '银行卡' })).data.list

  // Refused for the missing phone number and not stored, so the list below holds just two cards.
  expect((await add({})).message).toBe('请输入银行预留手机号')
  await add({ bankReservedPhone: '2' })
  expect((await add({ bankReservedPhone: '2' })).message).toBe('该账户已添加')
  expect(await list(TEACHER)).toMatchObject([
    { Id: TEACHERS_CARD, BankCardNumber: '**** **** **** 3445' },
    { AccountName: '林静', BankCardNumber: '1' },
  ])
  expect(await list(STUDENT)).toEqual([])
})
