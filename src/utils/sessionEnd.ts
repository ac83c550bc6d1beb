import { showToast } from '@/shell/feedback'

const TOAST_TIME = 4000
/** A recorder takes a moment to finish its file. */
const FILE_DELAY = 1000

let holds = 0
let waitingEnd: (() => void) | undefined

/** Whether the session is lost, but something still runs that must not be cut. */
export const isSessionLost = () => waitingEnd !== undefined

export const isSessionHeld = () => holds > 0

/** Runs `end` at once, or as soon as nothing holds the session: what ended elsewhere cuts no recording. */
export function endLostSession(end: () => void) {
  if (!holds) return end()
  if (!waitingEnd) showToast('登录已失效，请在录制完成后重新登录', { duration: TOAST_TIME })
  waitingEnd = end
}

function release() {
  holds -= 1
  if (holds) return
  const end = waitingEnd
  waitingEnd = undefined
  end?.()
}

/** Keeps a lost session's screen open. Returns how to let it go. */
export function holdSession() {
  holds += 1
  return () => setTimeout(release, FILE_DELAY)
}
