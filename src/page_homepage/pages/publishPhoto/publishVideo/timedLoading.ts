import { onScopeDispose } from 'vue'
import { useTimers } from '@/mixins/timers'
import { hideLoading, showLoading } from '@/shell/feedback'

const LONGEST_WAIT = 10_000

/** Covers the page while some work runs, but never for more than ten seconds or beyond the page's life. */
export function useTimedLoading() {
  const { after } = useTimers()
  let shownFor: Promise<unknown> | undefined

  function hide() {
    if (shownFor) hideLoading()
    shownFor = undefined
  }
  onScopeDispose(hide)

  return <Result>(text: string, work: Promise<Result>) => {
    shownFor = work
    showLoading(text)
    const finish = () => shownFor === work && hide()
    after(LONGEST_WAIT, finish)
    return work.finally(finish)
  }
}
