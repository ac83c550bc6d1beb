import { showToast } from '@/shell/feedback'
import { openAbandonedFiles, type RecordingFile } from '@/shell/recordingFiles'
import { addHandIn, type Attempt } from '../exams/handIn'
import { addExamineeUpload, type ExamineeSubject } from '../school/examineeUploads'
import { moveToAlbum } from './album'

const TOAST_TIME = 5000

/** How a recording gets to the server, by the kind of what was recorded. */
const kinds = {
  testStudent: (file: RecordingFile) => addExamineeUpload(file.note.subject as ExamineeSubject, file),
  examEntry: (file: RecordingFile) => addHandIn(file.note.subject as Attempt, file),
}

/** Goes on with a recording as its note says; false for one that belongs only in the album. */
export function takeUpRecording(file: RecordingFile) {
  const { kind } = Object(file.note.subject) as { kind?: keyof typeof kinds }
  if (!kind || !Object.hasOwn(kinds, kind)) return false
  kinds[kind](file)
  return true
}

type Outcome = 'uploading' | 'held' | 'inAlbum' | 'notInAlbum'

const texts: Record<Outcome, (count: number) => string> = {
  uploading: (count) => `正在继续上传${count}段录制视频，请勿关闭应用`,
  held: (count) => `有${count}段未完成的录制，请在对应考场的列表或考试中处理`,
  inAlbum: (count) => `发现${count}段未上传的录制视频，已保存至相册`,
  notInAlbum: () => '有未上传的录制视频未能保存至相册，请允许访问相册后重新打开应用',
}

async function recover(file: RecordingFile): Promise<Outcome | undefined> {
  const video = await file.read().catch(() => undefined)
  if (video?.size === 0) return void (await file.delete())
  const { isReady } = file.note
  if (takeUpRecording(file)) {
    if (isReady) return 'uploading'
    void file.saveToAlbum()
    return 'held'
  }
  return (await moveToAlbum(file)) ? 'inAlbum' : 'notInAlbum'
}

/** Goes on with what a closed tab, a crash or a sign-out has left of this user's recordings, and says so. */
export async function recoverRecordings(userCode: string) {
  const counts = new Map<Outcome, number>()
  for (const file of await openAbandonedFiles(userCode)) {
    const outcome = await recover(file)
    if (outcome) counts.set(outcome, (counts.get(outcome) ?? 0) + 1)
  }
  if (!counts.size) return
  const lines = [...counts].map(([outcome, count]) => texts[outcome](count))
  showToast(lines.join('\n'), { duration: TOAST_TIME })
}
