import { showToast } from '@/shell/feedback'
import { openAbandonedFiles, type RecordingFile } from '@/shell/recordingFiles'

const TOAST_TIME = 4000

/** Resolves to whether the album took the file. If not, it stays on disk for the next start. */
export async function moveToAlbum(file: RecordingFile) {
  const isSaved = await file.saveToAlbum()
  if (isSaved) await file.delete()
  else file.close()
  return isSaved
}

/** Moves what a closed tab, a crash or a sign-out has left of this user's recordings to the album. */
export async function recoverRecordings(userCode: string) {
  const results = []
  for (const file of await openAbandonedFiles(userCode)) {
    const video = await file.read().catch(() => undefined)
    if (video?.size === 0) await file.delete()
    else results.push(await moveToAlbum(file))
  }
  if (!results.length) return
  const text = results.every(Boolean)
    ? `发现${results.length}段未上传的录制视频，已保存至相册`
    : '有未上传的录制视频未能保存至相册，请允许访问相册后重新打开应用'
  showToast(text, { duration: TOAST_TIME })
}
