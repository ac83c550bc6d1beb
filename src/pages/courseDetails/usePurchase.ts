import { ref } from 'vue'
import { confirmCourseOrder, createCourseOrder } from '@/interface/courses'
import { emitAppEvent } from '@/shell/appEvents'
import { showToast } from '@/shell/feedback'
import { native } from '@/shell/native'
import { createAttempt } from '@/utils/attempt'
import { errorText } from '@/utils/errorText'

/** The reply's code for an order that is not paid. */
const UNPAID = 202

/** Orders, pays and confirms a course. A second try after a lost confirmation finds the payment and asks for none. */
export function usePurchase(courseId: number, onPurchased: () => unknown) {
  const isPaying = ref(false)
  const failure = ref('')
  const attempt = createAttempt()

  async function purchase() {
    const order = await createCourseOrder(courseId, attempt)
    if (order === undefined) return
    if (order) {
      const unpaid = await native.requestPayment(order.orderId, order.amount).catch((error: Error) => error)
      // Asked in any case: the answer to the payment may be lost.
      const confirmed = await confirmCourseOrder(order.orderId).catch(({ code }) => {
        throw (code === UNPAID && unpaid) || new Error('支付结果尚未确认，请重试，不会重复扣款')
      })
      if (confirmed === undefined) return
    }
    await onPurchased()
    emitAppEvent('coursesChanged')
    showToast('购买成功', { icon: 'success' })
  }

  async function pay() {
    if (isPaying.value) return
    isPaying.value = true
    failure.value = ''
    await attempt.run(purchase).catch((error) => (failure.value = errorText(error, '支付失败，请检查网络后重试')))
    isPaying.value = false
  }

  return { isPaying, failure, pay }
}
