/*
 * Owns the current page and derives the notice shown over it. Direct turns happen at once, while
 * jumps wait for the image of their target and then go through the same turning function. Each
 * real turn loads the surroundings, evicts distant images and reports the new page through the
 * callback.
 */
import { refAutoReset, clamp } from '@vueuse/core'
import { computed, ref } from 'vue'
import { pageName, type Book } from './book'
import type { PageImages } from './usePageImages'

export interface Notice {
  title: string
  message: string
  cancel?: () => void
}

const ERROR_DURATION = 2000

/** The current page, the one way to change it, and what covers the screen meanwhile. */
export function useNavigation({ totalPages }: Book, pages: PageImages, onTurn: (pageIndex: number) => void) {
  const currentPage = ref(0)
  const hasTurned = ref(false)
  const awaitedPage = ref<number>()
  const error = refAutoReset<Notice | undefined>(undefined, ERROR_DURATION)

  const pageWithin = (pageIndex: number) => clamp(pageIndex, 0, totalPages - 1)
  const cancelJump = () => (awaitedPage.value = undefined)

  // A direct turn also drops a waiting jump, even when the page stays the same. Turning by -1 on
  // page 0 is clamped to 0 and ends there, with nothing reported.
  function goTo(pageIndex: number) {
    cancelJump()
    const target = pageWithin(pageIndex)
    if (target === currentPage.value) return
    currentPage.value = target
    hasTurned.value = true
    void pages.loadAround(target)
    pages.evictFarPages(target)
    onTurn(target)
  }

  /** Turns once the page can be seen, unless it was cancelled or another one was chosen meanwhile. */
  async function jumpTo(pageIndex: number) {
    const target = pageWithin(pageIndex)
    if (target === currentPage.value) return void cancelJump()
    awaitedPage.value = target
    await pages.ensureImageLoaded(target)
    // The wait also ends when the image fails, so the jump still turns to that page.
    if (awaitedPage.value === target) goTo(target)
  }

  /** Takes a page number as typed. */
  async function jumpToPage(entry: string | number) {
    const number = parseInt(String(entry), 10)
    // Text without a leading number parses to NaN, which fails both comparisons and gives the
    // error. An entry of 5 goes to index 4.
    if (number >= 1 && number <= totalPages) return jumpTo(number - 1)
    error.value = { title: '❌ 页码错误', message: `请输入1-${totalPages}之间的页码\n当前页: ${currentPage.value + 1}` }
  }

  const notice = computed((): Notice | undefined => {
    if (error.value) return error.value
    if (awaitedPage.value !== undefined)
      return { title: '🖼️ 加载中...', message: `跳转到${pageName(awaitedPage.value)}`, cancel: cancelJump }
    if (pages.images.get(currentPage.value)?.state !== 'loading') return undefined
    return hasTurned.value
      ? { title: '🖼️ 加载本页...', message: pageName(currentPage.value) }
      : { title: '🖼️ 正在加载首屏...', message: '即将开始阅读' }
  })

  // Page 0 is already current, so turning to it would return early and load nothing.
  void pages.loadAround(0)

  return {
    currentPage,
    error,
    notice,
    goTo,
    cancelJump,
    jumpToPage,
    turnBy: (step: number) => goTo(currentPage.value + step),
    gotoBookmark: jumpTo,
  }
}
