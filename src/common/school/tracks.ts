import { savePickedTrack, saveTrackNumber } from '@/interface/school/rooms'
import { showPrompt } from '@/shell/dialogs'
import { showToast } from '@/shell/feedback'
import { withLoading } from '@/utils/request'
import type { TestRoomStudent, TrackInfo } from '@contract/school/rooms'

export const MAX_TRACK_DIGITS = 10

/** Whether both tracks are performed, one of them is picked, or a track number is typed. */
export const trackModeOf = ({ show_track }: Pick<TrackInfo, 'show_track'>) =>
  (({ 1: 'picked', 2: 'typed' }) as const)[show_track] ?? 'fixed'

const trackOf = (info: TrackInfo, number: 1 | 2) => ({
  number,
  trackName: info[`beforeSlash${number}`],
  trackKey: info[`afterSlash${number}`],
})

/** What the examinee performs; nothing while the choice is open. */
export function chosenTracks(info: TrackInfo) {
  const { choose, choose_Track: typed } = info
  const mode = trackModeOf(info)
  if (mode === 'fixed') return [trackOf(info, 1), trackOf(info, 2)]
  if (mode === 'picked') return choose === 1 || choose === 2 ? [trackOf(info, choose)] : []
  return typed ? [{ number: typed, trackName: `曲目${typed}`, trackKey: '' }] : []
}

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

/** Asks for a track number and saves it. True once it is saved. */
export async function askTrackNumber(examinee: TestRoomStudent, testRoomID: number | string) {
  const typed = await showPrompt({
    title: '输入曲目号',
    placeholder: '请输入曲目号（数字）',
    maxLength: MAX_TRACK_DIGITS,
    isNumeric: true,
  })
  return typed !== undefined && enterTrackNumber(examinee, testRoomID, typed.trim(), '保存中...')
}

/** Saves a typed number, writes it into the row and says how it went. True once it is saved. */
export async function enterTrackNumber(
  examinee: TestRoomStudent,
  testRoomID: number | string,
  digits: string,
  loadingText: string,
) {
  const problem = problemOf(digits)
  if (problem) {
    showToast(problem)
    return false
  }
  try {
    const reply = await withLoading(loadingText, () => saveTrackNumber(examinee, testRoomID, digits))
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
