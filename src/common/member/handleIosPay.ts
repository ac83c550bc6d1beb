import { callApplePayNotify, paySuccessCallback } from '@/interface/member'
import { hideLoading, showLoading, showModal } from '@/shell/feedback'
import { NetworkFailure } from '@/shell/network'
import { getStorage, setStorage } from '@/shell/storage'
import { errorText } from '@/utils/errorText'
import { becomeMember, currentUser } from '@/utils/session'
import { wait } from '@/utils/wait'

/** The result of Apple's payment sheet, stored with its payer until the server confirms it. */
interface ApplePayment {
  orderId?: string
  userCode?: string
  [field: string]: unknown
}

const KEY = 'applepay_result'
const MAX_ATTEMPTS = 30
const INTERVAL = 2000

const payer = () => currentUser()?.userCode

const storedPayments = () => [getStorage<ApplePayment | ApplePayment[]>(KEY) ?? []].flat()

/** A single payment is stored as an object, several as an array. */
const savePayments = (payments: ApplePayment[]) => setStorage(KEY, payments.length > 1 ? payments : payments[0])

/** The signed-in user's payments. Payments without a payer are assigned to this user. */
function claimPayments() {
  const userCode = payer()
  if (!userCode) return []
  const payments = storedPayments().map((payment) => ({ userCode, ...payment }))
  savePayments(payments)
  return payments.filter((payment) => payment.userCode === userCode)
}

const removePayment = ({ orderId }: ApplePayment) =>
  savePayments(storedPayments().filter((one) => one.orderId !== orderId))

/** Network errors are retried; server rejections are not. */
function ignoreNetworkError(error: Error) {
  if (!(error instanceof NetworkFailure)) throw error
  return false
}

/** Polls until the server confirms; false if the payer signs out meanwhile. */
async function pollUntilConfirmed(userCode: string, text: string, check: () => Promise<boolean>) {
  const hasSignedOut = () => payer() !== userCode
  for (let count = 1; count <= MAX_ATTEMPTS; count += 1) {
    showLoading(`${text} (${count}/${MAX_ATTEMPTS})`)
    const isDone = await check().catch(ignoreNetworkError)
    if (isDone || hasSignedOut()) return isDone
    await wait(INTERVAL)
    if (hasSignedOut()) return false
  }
  throw new Error('服务器暂未确认这笔支付，下次打开应用时会自动继续。')
}

async function finish({ userCode, ...result }: ApplePayment & { userCode: string }) {
  const { orderId } = result
  if (!orderId) return removePayment(result)
  try {
    const isActivated =
      (await pollUntilConfirmed(userCode, '正在确认苹果支付...', () => callApplePayNotify(result))) &&
      (await pollUntilConfirmed(userCode, '正在开通会员...', () => paySuccessCallback(orderId)))
    if (!isActivated) return
    removePayment(result)
    becomeMember()
    void showModal({ title: '开通成功', showCancel: false })
  } catch (error) {
    void showModal({ title: '处理失败', content: errorText(error, '请稍后重试'), showCancel: false })
  } finally {
    hideLoading()
  }
}

async function finishAll() {
  for (const payment of claimPayments()) await finish(payment)
}

let run = Promise.resolve()

/** Resumes interrupted payments, one at a time. */
export function autoProcessIfNeeded() {
  run = run.then(finishAll)
  return run
}
