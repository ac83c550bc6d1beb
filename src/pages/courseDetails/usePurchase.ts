import { ref } from 'vue'
import { confirmCourseOrder, createCourseOrder } from '@/interface/courses'
import { emitAppEvent } from '@/shell/appEvents'
import { showToast } from '@/shell/feedback'
import { native } from '@/shell/native'
import { createAttempt } from '@/utils/attempt'
import { errorText } from '@/utils/errorText'

/** Orders, pays and confirms a course. A second try after a lost confirmation finds the payment and asks for none. */
export function usePurchase(courseId: number, onPurchased: () => unknown) {
  const isPaying = ref(false)
  const failure = ref('')
  const attempt = createAttempt()

  async function purchase() {
    const order = await createCourseOrder(courseId, attempt)
    if (order === undefined) return
    if (order) {
      await native.requestPayment(order.orderId, order.amount)
      const confirmed = await confirmCourseOrder(order.orderId).catch(() => {
        throw new Error('支付结果尚未确认，请重试，不会重复扣款')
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
