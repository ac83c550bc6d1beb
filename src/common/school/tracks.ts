import { savePickedTrack, saveTrackNumber } from '@/interface/school/rooms'
import { showPrompt } from '@/shell/dialogs'
import { showToast } from '@/shell/feedback'
import { withLoading } from '@/utils/request'
import type { TestRoomStudent, TrackInfo } from '@contract/school/rooms'

/** Whether both tracks are performed, one of them is picked, or a track number is typed. */
export const trackModeOf = ({ show_track }: Pick<TrackInfo, 'show_track'>) =>
  (({ 1: 'picked', 2: 'typed' }) as const)[show_track] ?? 'fixed'

export const trackOf = (info: TrackInfo, number: 1 | 2) => ({
  number,
  trackName: info[`beforeSlash${number}`],
  trackKey: info[`afterSlash${number}`],
})

/** Saves the pick and, on code 200, writes it into the row. Yields the reply; the caller says how it went. */
export async function pickTrack(examinee: TestRoomStudent, testRoomID: number | string, number: 1 | 2) {
  const reply = await savePickedTrack(examinee, testRoomID, number)
  if (reply?.code === 200) Object.assign(examinee, { choose: number, choose_Track: examinee[`Track${number}`] })
  return reply
}

function problemOf(digits: string) {
  if (!digits) return '请输入曲目号'
  return /^\d+$/.test(digits) ? undefined : '请输入有效的数字'
}

/** Asks for a track number, saves it, writes it into the row and says how it went. True once it is saved. */
export async function askTrackNumber(examinee: TestRoomStudent, testRoomID: number | string) {
  const typed = await showPrompt({
    title: '输入曲目号',
    placeholder: '请输入曲目号（数字）',
    maxLength: 9,
    isNumeric: true,
  })
  if (typed === undefined) return false
  const digits = typed.trim()
  const problem = problemOf(digits)
  if (problem) {
    showToast(problem)
    return false
  }
  try {
    const reply = await withLoading('保存中...', () => saveTrackNumber(examinee, testRoomID, digits))
    if (reply?.code === 200) {
      examinee.choose_Track = digits
      showToast('曲目选择已保存', { icon: 'success' })
      return true
    }
    if (reply) showToast(reply.msg || reply.message || '保存失败')
  } catch {
    showToast('保存失败，请重试')
  }
  return false
}
