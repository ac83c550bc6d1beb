/*
 * Holds the lessons and payment form of one opened course and sends the changes made to them. open
 * must run first, since the other actions read the course that it sets. Each action remembers its
 * course before waiting, so a late reply is recorded for the right one even if the sheet has moved
 * on. Results go out through the listeners: edited carries the saved fields, changed marks the
 * list as stale, and close ends the sheet.
 */
import { ref, shallowRef } from 'vue'
import { deleteLesson, deletePrice, saveLessonOrder, savePrice } from '@/interface/courseAuthoring'
import { useAction } from '@/mixins/action'
import { showModal, showToast } from '@/shell/feedback'
import type { AssembleInfo, CourseInfo } from '@contract/courses'
import { paymentFormOf, paymentProblem, priceOf } from './paymentForm'

interface Listeners {
  /** The server has saved these fields. */
  edited: (id: number, fields: Partial<CourseInfo>) => void
  /** The list is out of date. */
  changed: () => void
  close: () => void
}

/**
 * Numbers lessons from 1 by their place, on copies, so the earlier array stays intact for a
 * rollback.
 */
const numbered = (lessons: AssembleInfo[]) => lessons.map((lesson, place) => ({ ...lesson, assembleNumber: place + 1 }))

/** What the management sheet does with the course that it was opened for. One request runs at a time. */
export function useCourseManagement({ edited, changed, close }: Listeners) {
  const { isBusy, run } = useAction()
  const lessons = shallowRef<AssembleInfo[]>([])
  const payment = ref(paymentFormOf())
  let course: CourseInfo
  // The ids as open sorted them, which saveOrder compares with the current ones.
  let orderAtOpening = ''

  const currentOrder = () => lessons.value.map(({ id }) => id).join()

  function open(opened: CourseInfo) {
    // The copy keeps record from writing into the caller's object, and gives each opening its own
    // identity for the target === course checks.
    course = { ...opened }
    lessons.value = [...opened.assembleInfoList].sort((a, b) => a.assembleNumber - b.assembleNumber)
    payment.value = paymentFormOf(opened.priceInfo)
    orderAtOpening = currentOrder()
  }

  /** By the time a reply comes, the sheet may show another course. */
  function record(target: CourseInfo, fields: Partial<CourseInfo>) {
    Object.assign(target, fields)
    edited(target.id, fields)
  }

  async function move(place: number, by: 1 | -1) {
    // Stops before lessons changes, so a second move cannot build on an order that may still be
    // rolled back.
    if (isBusy.value) return
    const [target, before] = [course, lessons.value]
    const moved = [...before]
    // The inner splice takes the lesson out before the outer one inserts it: moving place 0 of A,
    // B, C by 1 leaves B, C and then gives B, A, C. place + by must lie within the list, as a
    // negative index would count from the end.
    moved.splice(place + by, 0, ...moved.splice(place, 1))
    // The new order shows before the server answers; a failure restores the old one, but only if
    // the same course is still open.
    const order = (lessons.value = numbered(moved))
    if (await run({ send: () => saveLessonOrder(order), success: '排序已更新', failure: '排序失败' }))
      record(target, { assembleInfoList: order })
    else if (target === course) lessons.value = before
  }

  async function remove({ id, assembleNumber, assembleName }: AssembleInfo) {
    if (lessons.value.length < 2) return showToast('最后一个课程不能删除')
    const target = course
    const remaining = numbered(lessons.value.filter((lesson) => lesson.id !== id))
    if (!(await showModal({ title: '提示', content: `确定要删除第${assembleNumber}集"${assembleName}"吗？` }))) return
    await run({
      send: () => deleteLesson(target.id, id),
      success: '删除成功',
      failure: '删除失败',
      async done() {
        if (target === course) lessons.value = remaining
        record(target, { assembleInfoList: remaining })
        // The lesson is gone, whatever becomes of the new numbers.
        await saveLessonOrder(remaining).catch(() => undefined)
        // Comes after the attempt to save the numbers, so that a reload does not run ahead of it.
        changed()
      },
    })
  }

  async function saveOrder() {
    if (!course.isAssemble) return showToast('单课程无需排序')
    // With the ids in the same order as at opening there is nothing to send.
    if (currentOrder() === orderAtOpening) return close()
    const send = () => saveLessonOrder(lessons.value)
    // The sheet stays open after a failure.
    if (await run({ send, success: '保存成功', failure: '保存失败', done: changed })) close()
  }

  function recordPrice(target: CourseInfo, priceInfo: CourseInfo['priceInfo']) {
    record(target, { isPaid: !!priceInfo, priceInfo })
    changed()
  }

  async function closePayment() {
    // Both are taken before the request, since course may be replaced while it runs.
    const [target, price] = [course, course.priceInfo]
    if (!price) return showToast('关闭失败')
    const done = () => recordPrice(target, null)
    await run({ send: () => deletePrice(price.id), success: '已关闭付费设置', failure: '关闭失败', done })
  }

  async function savePayment() {
    // Saving with the payment switch off means deleting the stored price.
    if (!payment.value.isPaid) return closePayment()
    const problem = paymentProblem(payment.value)
    if (problem) return showToast(problem)
    // The price is fixed here, so typing during the request does not alter what gets recorded.
    const [target, price] = [course, priceOf(payment.value)]
    await run({
      send: () => savePrice({ ...price, couseID: target.id }),
      success: '付费设置保存成功',
      failure: '保存失败',
      // The reply supplies the id, which a later closePayment needs to delete this price.
      done: ({ id }) => recordPrice(target, { ...price, id }),
    })
  }

  return { isBusy, lessons, payment, open, move, remove, saveOrder, savePayment }
}
