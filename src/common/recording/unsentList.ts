import { reactive } from 'vue'
import { followSession } from '@/utils/session'

/** The one list of what this phone has and the server has not. It opens over whatever is on the screen. */
export const unsentList = reactive({
  isOpen: false,
  /** At the start of a session a notice leads to it, while recordings wait for a decision. */
  isAnnounced: false,
})

followSession({ ended: () => Object.assign(unsentList, { isOpen: false, isAnnounced: false }) })

export function openUnsentList() {
  unsentList.isAnnounced = false
  unsentList.isOpen = true
}
