import { useTimers } from '@/mixins/timers'
import { showToast } from '@/shell/feedback'
import { errorText } from '@/utils/errorText'

const SLOW_LOAD = 10_000
const duration = 3000

/** Says when a page of comments is slow or has failed. A slow reply still counts. */
export function useLoadToasts() {
  const { after } = useTimers()
  return (request: Promise<unknown>) => {
    const stopTimer = after(SLOW_LOAD, () => showToast('评论加载超时', { duration }))
    void request.catch((error) => showToast(errorText(error, '获取评论失败'), { duration })).finally(stopTimer)
  }
}
