import { onScopeDispose } from 'vue'
import { updateVideoWatchTime } from '@/interface/level'

const REPORT_EVERY = 60
/** A longer step between two positions is a seek. */
const MAX_STEP = 2

/** Reports the seconds really watched, which count for the level, the daily task and the course's statistics. Call it with each new position. */
export function useWatchTime(courseId: number) {
  let position = 0
  let unreported = 0

  function report() {
    const seconds = Math.floor(unreported)
    if (!seconds) return
    unreported -= seconds
    updateVideoWatchTime(seconds, courseId).catch(() => (unreported += seconds))
  }
  onScopeDispose(report)

  return (seconds: number) => {
    const step = seconds - position
    position = seconds
    if (step <= 0 || step > MAX_STEP) return
    unreported += step
    // Once for each full minute, so that a failed report waits for the next.
    if (unreported % REPORT_EVERY < step) report()
  }
}
