import { hasHandedIn, updateFileNumber, updateFileState } from '@/interface/exams'
import { mergeExamVideo, uploadExamVideo } from '@/interface/recording'
import { emitAppEvent } from '@/shell/appEvents'
import { showModal, showToast } from '@/shell/feedback'
import type { RecordingFile } from '@/shell/recordingFiles'
import { errorText } from '@/utils/errorText'
import { dataOf } from '@/utils/request'
import type { TransferOptions } from '@/utils/transfers'
import { HAND_IN_CLOSED, NOT_UPLOADED, OTHER_HANDED_IN } from '@contract/exams'
import {
  addUpload,
  holdUploads,
  uploadFor,
  uploadJobs,
  uploadsFor,
  type UploadFailure,
  type UploadJob,
} from '../recording/uploadQueue'

/** One video that is handed in uses up all attempts. */
const ATTEMPTS_USED = 3

/** What a recording is tied to when it starts, and what lies on disk with it. */
export interface Attempt {
  kind: 'examEntry'
  examId: string
  entryId: number
  saveFilePath: string
  remainingAttempts: number
  examName?: string
}

const isClosed = (error: unknown) => Number(Object(error).code) === HAND_IN_CLOSED

/** The server's code goes along: it tells whether to try again. */
function failureOf(error: unknown, text: string) {
  const { code, statusCode } = Object(error) as { code?: number; statusCode?: number }
  return Object.assign(new Error(text), { code, statusCode })
}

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
    if (isClosed(error)) throw error
    if (error.code === 202) throw failureOf(error, `${failure}: ${error.message}`)
    throw failureOf(error, error.code === 201 ? errorText(error, failure) : failure)
  })
  // The session has ended.
  if (result === undefined) throw new Error(failure)
}

/** Returns the function that hands a video in. Called again after a failure, it sends no merged video twice. */
function createHandIn({ examId, entryId, saveFilePath, remainingAttempts }: Attempt, file: RecordingFile) {
  // Earlier versions noted it also of what was refused.
  let wasSent = file.note.wasSent && file.note.state !== 'refused'
  let isMerged = false

  /** The reply of an earlier hand-in may have been lost. */
  const isDone = () =>
    dataOf(hasHandedIn(entryId, file.id)).catch((error) => (isClosed(error) ? Promise.reject(error) : false))

  async function handIn({ signal }: TransferOptions) {
    signal?.throwIfAborted()
    try {
      await step('更新文件状态失败', updateFileState(entryId, file.id))
    } catch (error) {
      if (!(await isDone())) throw error
    }
  }

  async function sendVideo(video: Blob, transfer: TransferOptions) {
    wasSent = true
    void file.updateNote({ wasSent })
    await uploadExamVideo(saveFilePath, file.id, video, transfer).catch((error) => Promise.reject(uploadFailure(error)))
    await step('视频提交失败', dataOf(mergeExamVideo(saveFilePath)))
    isMerged = true
    await handIn(transfer)
  }

  /** False if another recording has taken the merged one's place: the server keeps one for each entry. */
  const handInMerged = (transfer: TransferOptions) =>
    handIn(transfer).then(
      () => true,
      (error) => (error.code === NOT_UPLOADED ? false : Promise.reject(error)),
    )

  return async (video: Blob, transfer: TransferOptions) => {
    if (!(await isDone())) {
      if (!isMerged || !(await handInMerged(transfer))) await sendVideo(video, transfer)
    } else if (!wasSent) {
      // The server doesn't know which recording an older app has handed in.
      throw Object.assign(new Error(OTHER_HANDED_IN), { code: HAND_IN_CLOSED })
    }
    await step('更新录制次数失败', updateFileNumber(examId, remainingAttempts - ATTEMPTS_USED))
  }
}

const keyOf = (examId: string | number) => `exam ${examId}`

/** The user's recording for an exam that the server does not have yet. */
export const handInOf = (examId: string | number) => uploadFor(keyOf(examId))

/** Whoever records again hands no former recording in meanwhile. */
export const holdHandIns = (examId: string | number) => holdUploads(keyOf(examId))

/** Leaves the video to the album, as the server will never take it. */
function giveUp(job: Pick<UploadJob, 'moveToAlbum'> | undefined, { refusal, isInAlbum }: UploadFailure) {
  if (isInAlbum) void job?.moveToAlbum()
  const place = isInAlbum ? '录制的视频已保存至相册。' : '录制的视频仍保留在应用中。'
  void showModal({ title: '视频未能提交', content: `${refusal}。${place}`, showCancel: false, confirmText: '我知道了' })
}

/** Hands a recording in, or holds it until the examinee decides, as its note says. */
export function addHandIn(attempt: Attempt, file: RecordingFile) {
  const { examId, examName, remainingAttempts } = attempt
  addUpload({
    key: keyOf(examId),
    label: '考试录制',
    file,
    place: examName,
    isFinal: true,
    send: createHandIn(attempt, file),
    onCompleted() {
      // The server takes no other one, not even a newer.
      for (const other of uploadsFor(keyOf(examId))) void other.moveToAlbum()
      showToast(remainingAttempts === 1 ? '视频处理完成' : '视频提交成功', { icon: 'success' })
      emitAppEvent('examHandedIn', examId)
    },
    onFailed(failure) {
      if (isClosed(failure.error)) giveUp(uploadJobs.get(file.id), failure)
      else showToast(errorText(failure.error, '视频处理失败'))
    },
  })
}
