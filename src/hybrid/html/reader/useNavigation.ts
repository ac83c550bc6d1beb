import { refAutoReset, clamp } from '@vueuse/core'
import { computed, ref } from 'vue'
import { pageName, type Book } from './book'
import type { PageImages } from './usePageImages'

export interface Notice {
  title: string
  message: string
}

const ERROR_DURATION = 2000

/** The current page, the one way to change it, and what covers the screen meanwhile. */
export function useNavigation({ totalPages }: Book, pages: PageImages, onTurn: (pageIndex: number) => void) {
  const currentPage = ref(0)
  const hasTurned = ref(false)
  const awaitedPage = ref<number>()
  const error = refAutoReset<Notice | undefined>(undefined, ERROR_DURATION)
  let latestCall = 0

  /** Turns at once, or after `load`. The latest call wins. */
  async function goTo(pageIndex: number, load?: (target: number) => Promise<unknown>) {
    const call = (latestCall += 1)
    const target = clamp(pageIndex, 0, totalPages - 1)
    if (load && target !== currentPage.value) {
      awaitedPage.value = target
      await load(target)
      if (call !== latestCall) return
    }
    awaitedPage.value = undefined
    if (target === currentPage.value) return
    currentPage.value = target
    hasTurned.value = true
    void pages.loadAround(target)
    pages.evictFarPages(target)
    onTurn(target)
  }

  /** Takes a page number as typed. */
  async function jumpToPage(entry: string | number) {
    const number = parseInt(String(entry), 10)
    if (number >= 1 && number <= totalPages) return goTo(number - 1, pages.loadAround)
    error.value = { title: '❌ 页码错误', message: `请输入1-${totalPages}之间的页码\n当前页: ${currentPage.value + 1}` }
  }

  const notice = computed((): Notice | undefined => {
    if (error.value) return error.value
    if (awaitedPage.value !== undefined)
      return { title: '🖼️ 加载中...', message: `跳转到${pageName(awaitedPage.value)}` }
    if (pages.images.get(currentPage.value)?.state !== 'loading') return undefined
    return hasTurned.value
      ? { title: '🖼️ 加载本页...', message: pageName(currentPage.value) }
      : { title: '🖼️ 正在加载首屏...', message: '即将开始阅读' }
  })

  void pages.loadAround(0)

  return {
    currentPage,
    error,
    notice,
    goTo,
    jumpToPage,
    turnBy: (step: number) => goTo(currentPage.value + step),
    gotoBookmark: (pageIndex: number) => goTo(pageIndex, pages.ensureImageLoaded),
  }
}
