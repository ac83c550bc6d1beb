import { reactive } from 'vue'
import { showModal } from '@/shell/feedback'
import { followSession } from '@/utils/session'
import { formatClock, timeText } from '@/utils/timeUtils'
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

/** Where and when it was recorded, and its length. */
export function detailsOf({ place, file: { note } }: Pick<UploadJob, 'place' | 'file'>) {
  const length = note.seconds ? formatClock(note.seconds) : ''
  return [place, timeText(note.startedAt, 'MM-DD HH:mm:ss'), length].filter(Boolean).join(' · ')
}

export const lengthText = ({ file }: Pick<UploadJob, 'file'>) => `录制时长: ${formatClock(file.note.seconds)}`

/** What can't be undone about sending a recording. A failed one is decided already. */
function questionOf(job: UploadJob) {
  if (job.state === 'failed') return
  if (job.isFinal) {
    const content = `${lengthText(job)}\n提交后不能更换视频，也不能再次录制。确定提交吗？`
    return { title: '提交视频', content, confirmText: '提交' }
  }
  if (job.isReplacement) {
    const content = `${job.label}（${detailsOf(job)}）是重录的视频，上传后将替换服务器上原有的视频，且无法恢复。`
    return { title: '替换视频', content, confirmText: '替换' }
  }
}

/** Sends a recording, after a question where that can't be undone. */
export async function confirmAndSend(job: UploadJob) {
  const question = questionOf(job)
  if (!question || (await showModal(question))) job.retry()
}

/**
 * Sends a recording, but of several that wait for a decision only the one that its maker picks in the list. Whoever has
 * asked already passes `job.retry`.
 */
export function sendOrChoose(job: UploadJob, send: () => unknown = () => confirmAndSend(job)) {
  if (job.state !== 'failed' && uploadsFor(job.key).length > 1) openUnsentList()
  else void send()
}
