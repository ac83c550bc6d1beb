import { callApplePayNotify, paySuccessCallback } from '@/interface/member'
import { hideLoading, showLoading, showModal } from '@/shell/feedback'
import { NetworkFailure } from '@/shell/network'
import { getStorage, setStorage } from '@/shell/storage'
import { becomeMember, currentUser } from '@/utils/session'
import { wait } from '@/utils/wait'

/** What Apple's payment sheet has handed over, kept with its payer until the server has confirmed it. */
interface ApplePayment {
  orderId?: string
  userCode?: string
  [field: string]: unknown
}

const KEY = 'applepay_result'
const TRIES = 30
const INTERVAL = 2000

const payer = () => currentUser()?.userCode

const storedPayments = () => [getStorage<ApplePayment | ApplePayment[]>(KEY) ?? []].flat()

/** Mostly there is one; a second one must not push out a first that is still waiting. */
const savePayments = (payments: ApplePayment[]) => setStorage(KEY, payments.length > 1 ? payments : payments[0])

/** Called with the result of a payment, before anybody is told of it. */
export const keepApplePayment = (result: ApplePayment) =>
  savePayments([...storedPayments(), { ...result, userCode: payer() }])

/** The signed-in user's payments. One that names nobody was made by whoever is signed in when it is found. */
function claimPayments() {
  const userCode = payer()
  if (!userCode) return []
  const payments = storedPayments().map((payment) => ({ userCode, ...payment }))
  savePayments(payments)
  return payments.filter((payment) => payment.userCode === userCode)
}

const forget = ({ orderId }: ApplePayment) => savePayments(storedPayments().filter((one) => one.orderId !== orderId))

/** A bad line may heal; what the server refuses, it has refused. */
function orTryAgain(error: Error) {
  if (!(error instanceof NetworkFailure)) throw error
  return false
}

/** Asks until the server agrees; false when the payer has left meanwhile. */
async function insist(userCode: string, text: string, ask: () => Promise<boolean>) {
  const hasLeft = () => payer() !== userCode
  for (let count = 1; count <= TRIES; count += 1) {
    showLoading(`${text} (${count}/${TRIES})`)
    const isDone = await ask().catch(orTryAgain)
    if (isDone || hasLeft()) return isDone
    await wait(INTERVAL)
    if (hasLeft()) return false
  }
  throw new Error('服务器暂未确认这笔支付，下次打开应用时会自动继续。')
}

async function finish({ userCode, ...result }: ApplePayment & { userCode: string }) {
  const { orderId } = result
  if (!orderId) return forget(result)
  try {
    const isOpen =
      (await insist(userCode, '正在确认苹果支付...', () => callApplePayNotify(result))) &&
      (await insist(userCode, '正在开通会员...', () => paySuccessCallback(orderId)))
    if (!isOpen) return
    forget(result)
    becomeMember()
    void showModal({ title: '开通成功', showCancel: false })
  } catch (error) {
    void showModal({ title: '处理失败', content: (error as Error).message, showCancel: false })
  } finally {
    hideLoading()
  }
}

async function finishAll() {
  for (const payment of claimPayments()) await finish(payment)
}

let run = Promise.resolve()

/** Takes up the payments that were interrupted, one after another. */
export function autoProcessIfNeeded() {
  run = run.then(finishAll)
  return run
}
