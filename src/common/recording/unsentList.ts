import { reactive } from 'vue'
import { followSession } from '@/utils/session'
import { uploadsFor, type UploadJob } from './uploadQueue'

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

/** Sends a recording, but of several that wait for a decision only the one that its maker picks in the list. */
export function sendOrChoose(job: Pick<UploadJob, 'isReplacement' | 'key' | 'retry' | 'state'>) {
  if (job.state !== 'failed' && (job.isReplacement || uploadsFor(job.key).length > 1)) openUnsentList()
  else job.retry()
}
