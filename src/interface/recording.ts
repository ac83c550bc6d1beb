import { sendRequest, type Reply } from '@/utils/request'
import { $requestUpload, type TransferOptions } from '@/utils/transfers'

/** The server joins the parts of a large video before it answers. */
export const MERGE_TIMEOUT = 10 * 60_000

/** Rejects unless the server has the file: a reply may lack a code, but can have no other than 200. */
export async function expectUploaded(sent: Reply<unknown>) {
  const reply = await sent
  if (!reply) throw new Error('登录已失效，请重新登录')
  if (Number(reply.code ?? 200) !== 200)
    throw Object.assign(new Error(reply.message || reply.msg || `错误码 ${reply.code}`), { code: reply.code })
}

/** Sends an exam video as the only chunk of its file. */
export const uploadExamVideo = (saveFilePath: string, recordingID: string, video: Blob, transfer: TransferOptions) =>
  expectUploaded(
    $requestUpload({
      ...transfer,
      url: '/PostSharDingTempFileHttp1',
      query: { patyType: 'TempFilePath', saveFilePath, chunkIndex: 0, totalChunks: 1, recordingID },
      filePath: video,
    }),
  )

export const mergeExamVideo = (saveFilePath: string) =>
  sendRequest({
    url: '/MergeChunks1',
    query: { patyType: 'ExaminationFilePath', saveFilePath, totalChunks: 1 },
    header: { 'Content-Type': 'application/x-www-form-urlencoded' },
    timeout: MERGE_TIMEOUT,
    isQuiet: true,
  })
