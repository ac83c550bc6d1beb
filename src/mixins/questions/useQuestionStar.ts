import { ref } from 'vue'
import { listGeneralBank, setCollectionLevel } from '@/interface/questions/practice'
import { showModal, showToast } from '@/shell/feedback'
import { usePage } from '@/shell/page'
import { isMember } from '@/utils/session'
import type { CollectionLevel, QuestionRecord } from '@contract/questions/records'
import { useTimers } from '../timers'

const FREE_LIMIT = 50
const WARN_FROM = 40

/**
 * The star of one question. The response is applied to this question even if another is showing by then. That of a
 * stored copy may have changed since, so the level is unknown until the server has told it.
 */
export function useQuestionStar(question: QuestionRecord, isStoredCopy = false) {
  const { opener } = usePage()
  const { after } = useTimers()
  const level = ref(isStoredCopy ? undefined : Number(question.collectionLevel) || 0)
  const isNoticeOpen = ref(false)
  let isBusy = false
  let stopNotice = () => {}

  async function loadLevel(isQuiet?: boolean) {
    const found = await listGeneralBank({ ID: question.id }, isQuiet).catch(() => undefined)
    if (found) level.value ??= found[0]?.collectionLevel ?? 0
    return level.value
  }
  if (isStoredCopy) void loadLevel(true)

  function notify(duration: number) {
    stopNotice()
    isNoticeOpen.value = true
    stopNotice = after(duration, () => (isNoticeOpen.value = false))
  }

  async function warnAboutLimit(count: number) {
    const content =
      count < FREE_LIMIT
        ? `您已收藏${count}个题目，还可以收藏${FREE_LIMIT - count}个题目`
        : '您的收藏已达上限，请开通会员再试'
    await showModal({
      title: count < FREE_LIMIT ? '收藏提醒' : '收藏已满',
      content,
      showCancel: false,
      confirmText: '知道了',
    })
  }

  function showResult(next: CollectionLevel, count: number) {
    if (next === 0) return showToast('已取消')
    if (next === 2) return notify(1000)
    const shouldWarn = !isMember() && count >= WARN_FROM
    if (!shouldWarn || count < FREE_LIMIT) notify(1500)
    if (shouldWarn) void warnAboutLimit(count)
  }

  async function setLevel(next: CollectionLevel) {
    if (isBusy) return
    isBusy = true
    const previous = level.value
    level.value = next
    const reply = await setCollectionLevel(question.id, next).catch(() => undefined)
    isBusy = false
    if (reply?.code !== 200) {
      level.value = previous
      if (reply) showToast(reply.message || '操作失败')
      return
    }
    question.collectionLevel = next
    opener.emit('collectionLevel', { id: question.id, level: next })
    showResult(next, reply.data.nowCollectionCount)
  }

  async function toggle() {
    if (level.value !== undefined) return setLevel(level.value ? 0 : 1)
    // The tap was meant to add a star, which may be there already.
    if ((await loadLevel()) === 0) await setLevel(1)
  }

  return { level, isNoticeOpen, toggle, markVeryImportant: () => setLevel(2) }
}
