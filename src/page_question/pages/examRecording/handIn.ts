import { updateFileNumber, updateFileState } from '@/interface/exams'
import { mergeExamVideo, uploadExamVideo } from '@/interface/recording'
import { errorText } from '@/utils/errorText'
import { dataOf } from '@/utils/request'
import type { TransferOptions } from '@/utils/transfers'

/** One video that is handed in uses up all attempts. */
const ATTEMPTS_USED = 3

/** What a recording is tied to when it starts. */
export interface Attempt {
  examId: string
  entryId: number
  saveFilePath: string
  remainingAttempts: number
}

function uploadFailure(error: unknown) {
  const { statusCode } = Object(error) as { statusCode?: number }
  const cause = statusCode
    ? `服务器返回错误状态码: ${statusCode}`
    : `文件上传失败: ${errorText(error, '请检查网络后重试')}`
  return new Error(`视频上传失败: ${cause}`)
}

/** Fails with `failure`, and with the server's reason where that is meant for the user. */
async function step(failure: string, sent: Promise<unknown>) {
  const result = await sent.catch((error: Error & { code?: number }) => {
    if (error.code === 202) throw new Error(`${failure}: ${error.message}`)
    throw new Error(error.code === 201 ? errorText(error, failure) : failure)
  })
  // The session has ended.
  if (result === undefined) throw new Error(failure)
}

interface Progress {
  onUploaded: () => void
  onMerged: () => void
}

/** Returns the function that hands a video in. Called again after a failure, it sends no merged video twice. */
export function createHandIn(attempt: Attempt, { onUploaded, onMerged }: Progress) {
  const { examId, entryId, saveFilePath, remainingAttempts } = attempt
  let isMerged = false

  return async (video: Blob, transfer: TransferOptions) => {
    if (!isMerged) {
      await uploadExamVideo(saveFilePath, video, transfer).catch((error) => Promise.reject(uploadFailure(error)))
    }
    onUploaded()
    if (!isMerged) {
      await step('视频提交失败', dataOf(mergeExamVideo(saveFilePath)))
      isMerged = true
      onMerged()
    }
    transfer.signal?.throwIfAborted()
    await step('更新文件状态失败', updateFileState(entryId))
    await step('更新录制次数失败', updateFileNumber(examId, remainingAttempts - ATTEMPTS_USED))
  }
}
