import { getExam, updateFileNumber, updateFileState } from '@/interface/exams'
import { mergeExamVideo, uploadExamVideo } from '@/interface/recording'
import { showToast } from '@/shell/feedback'
import type { RecordingFile } from '@/shell/recordingFiles'
import { errorText } from '@/utils/errorText'
import { dataOf } from '@/utils/request'
import type { TransferOptions } from '@/utils/transfers'
import { addUpload, uploadJobs, type UploadFailure } from '../recording/uploadQueue'

/** One video that is handed in uses up all attempts. */
const ATTEMPTS_USED = 3

/** What a recording is tied to when it starts, and what lies on disk with it. */
export interface Attempt {
  kind: 'examEntry'
  examId: string
  entryId: number
  saveFilePath: string
  remainingAttempts: number
}

/** The server's code goes along: it tells whether to try again. */
const failureOf = (error: unknown, text: string) => Object.assign(new Error(text), error)

function uploadFailure(error: unknown) {
  const { statusCode } = Object(error) as { statusCode?: number }
  const cause = statusCode
    ? `服务器返回错误状态码: ${statusCode}`
    : `文件上传失败: ${errorText(error, '请检查网络后重试')}`
  return failureOf(error, `视频上传失败: ${cause}`)
}

/** Fails with `failure`, and with the server's reason where that is meant for the user. */
async function step(failure: string, sent: Promise<unknown>) {
  const result = await sent.catch((error: Error & { code?: number }) => {
    if (error.code === 202) throw failureOf(error, `${failure}: ${error.message}`)
    throw failureOf(error, error.code === 201 ? errorText(error, failure) : failure)
  })
  // The session has ended.
  if (result === undefined) throw new Error(failure)
}

interface HandInEvents {
  onStart?: () => void
  onUploaded?: () => void
  onMerged?: () => void
  onCompleted?: () => void
  onFailed?: (failure: UploadFailure) => void
}

/** Only the reply of an earlier attempt may have been lost. */
async function isHandedIn({ examId, entryId }: Attempt) {
  const exam = await getExam(examId).catch(() => undefined)
  return exam?.studentList.some(({ id, fileState }) => id === entryId && fileState === 1)
}

/** Returns the function that hands a video in. Called again after a failure, it sends no merged video twice. */
function createHandIn(attempt: Attempt, { onStart, onUploaded, onMerged }: HandInEvents) {
  const { examId, entryId, saveFilePath, remainingAttempts } = attempt
  let isMerged = false

  async function sendVideo(video: Blob, transfer: TransferOptions) {
    if (!isMerged) {
      await uploadExamVideo(saveFilePath, video, transfer).catch((error) => Promise.reject(uploadFailure(error)))
    }
    onUploaded?.()
    if (!isMerged) {
      await step('视频提交失败', dataOf(mergeExamVideo(saveFilePath)))
      isMerged = true
      onMerged?.()
    }
    transfer.signal?.throwIfAborted()
    await step('更新文件状态失败', updateFileState(entryId))
  }

  return async (video: Blob, transfer: TransferOptions) => {
    onStart?.()
    if (!(await isHandedIn(attempt))) await sendVideo(video, transfer)
    await step('更新录制次数失败', updateFileNumber(examId, remainingAttempts - ATTEMPTS_USED))
  }
}

const keyOf = (entryId: number) => `examEntry ${entryId}`

/** The recording of an exam entry that the server does not have yet: on its way, failed, or held until `retry`. */
export const handInOf = (entryId?: number) => (entryId === undefined ? undefined : uploadJobs.get(keyOf(entryId)))

/** Hands a recording in, or holds it until the examinee decides, as its note says. */
export function addHandIn(attempt: Attempt, file: RecordingFile, events: HandInEvents = {}) {
  addUpload({
    key: keyOf(attempt.entryId),
    label: '考试录制',
    file,
    send: createHandIn(attempt, events),
    onCompleted: events.onCompleted ?? (() => showToast('考试视频已提交', { icon: 'success' })),
    onFailed: events.onFailed ?? (({ error }) => showToast(errorText(error, '考试视频提交失败'))),
  })
}
