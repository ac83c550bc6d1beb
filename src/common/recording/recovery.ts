import { until, useDebounceFn, whenever } from '@vueuse/core'
import { showToast } from '@/shell/feedback'
import { isAppShown } from '@/shell/launch'
import { openAbandonedFiles, type RecordingFile } from '@/shell/recordingFiles'
import { currentUser, hasSession, sessionNumber } from '@/utils/session'
import { addHandIn, type Attempt } from '../exams/handIn'
import { addExamineeUpload, type ExamineeSubject } from '../school/examineeUploads'
import { unsentList } from './unsentList'
import { heldUploads, moveToAlbum, runningUploads } from './uploadQueue'

const TOAST_TIME = 5000
/** Another tab that is only loaded again has taken its recordings back by then. */
const TAKE_OVER_DELAY = 5000

/** How a recording gets to the server, by the kind of what was recorded. */
const kinds = {
  testStudent: (file: RecordingFile) => addExamineeUpload(file.note.subject as ExamineeSubject, file),
  examEntry: (file: RecordingFile) => addHandIn(file.note.subject as Attempt, file),
}

/** Lists a recording, and sends it if its note says so; false for one that belongs only in the album. */
export function takeUpRecording(file: RecordingFile) {
  const { kind } = Object(file.note.subject) as { kind?: keyof typeof kinds }
  if (!kind || !Object.hasOwn(kinds, kind)) return false
  kinds[kind](file)
  return true
}

/** Resolves to whether the recording belonged in the album, and is there now. */
async function recover(file: RecordingFile) {
  if (!takeUpRecording(file)) return moveToAlbum(file)
  if (file.note.state === 'held') void file.saveToAlbum()
  return false
}

const lookAgain = useDebounceFn(() => recoverRecordings(), TAKE_OVER_DELAY)
// Meanwhile another tab may have recorded something, and been closed.
whenever(isAppShown, lookAgain)

async function recoverAll() {
  // Recordings go to the page that their maker looks at.
  await until(isAppShown).toBe(true)
  const userCode = hasSession() && currentUser()?.userCode
  if (!userCode) return
  const session = sessionNumber()
  const files = await openAbandonedFiles(userCode, lookAgain)
  let inAlbum = 0
  for (const file of files) {
    if (sessionNumber() !== session) file.close()
    else if (await recover(file)) inAlbum += 1
  }
  if (!files.length || sessionNumber() !== session) return
  const running = runningUploads().length
  unsentList.isAnnounced = heldUploads().length > 0
  const lines = [
    running && `正在继续上传${running}段录制视频，请勿关闭应用`,
    inAlbum && `发现${inAlbum}段未上传的录制视频，已保存至相册`,
  ].filter(Boolean)
  if (lines.length) showToast(lines.join('\n'), { duration: TOAST_TIME })
}

let recovery: Promise<unknown> = Promise.resolve()

/**
 * Goes on with what a closed tab, a crash or a sign-out has left of this user's recordings, and says so. It resolves
 * once each of them is listed.
 */
export const recoverRecordings = () => (recovery = recovery.then(recoverAll).catch(console.error))
