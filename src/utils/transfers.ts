/*
 * Moves files to and from the server on top of the shared request helpers. An upload reads its
 * content, adds the session headers and sends the form through the optional attempt, then leaves
 * the reply to runRequest. A download shows its own progress and errors and rejects on failure, so
 * callers need not report it again.
 */
import { showLoading, showToast } from '@/shell/feedback'
import { localFile } from '@/shell/localFiles'
import { download, readJson, upload, type Headers, type Progress } from '@/shell/network'
import type { FieldsOf, PathOf } from '@contract/api'
import type { Attempt } from './attempt'
import {
  $baseURL,
  addressOf,
  getRequestHeaders,
  runRequest,
  showRequestError,
  withLoading,
  type AttemptOf,
  type ReplyTo,
} from './request'

export interface TransferOptions {
  onProgress?: (progress: Progress) => void
  signal?: AbortSignal
}

type UploadRecord<Path extends string> = TransferOptions &
  AttemptOf<`POST ${Path}`> & {
    url: Path
    /** A local file's path, or the content itself. */
    filePath: string | Blob
    fileKey?: string
    filename?: string
    formData?: Partial<FieldsOf<`POST ${Path}`>>
    query?: Partial<FieldsOf<`POST ${Path}`>>
  }

/**
 * Form fields travel as text: undefined ones are dropped, while 0 and false are kept as "0" and
 * "false".
 */
const asTexts = (fields: object = {}) =>
  Object.fromEntries(
    Object.entries(fields).flatMap(([name, value]) => (value === undefined ? [] : [[name, String(value)]])),
  )

/** Uploads one file, under the reply rules of every request. It shows nothing: the caller says what failed. */
export function $requestUpload<Path extends PathOf<'POST'>>(record: UploadRecord<Path>) {
  const { url, query, filePath, fileKey = 'file', filename, formData, ...transfer } = record
  const attempt: Attempt | undefined = record.attempt
  const start = async () => {
    const content = typeof filePath === 'string' ? await localFile(filePath) : filePath
    const session = getRequestHeaders(url)
    // The attempt calls this with its own headers, which are spread last and win over session
    // headers of the same name.
    const send = (key?: Headers) =>
      upload({
        ...transfer,
        url: addressOf({ url, query }),
        header: { ...session, ...key },
        fields: asTexts(formData),
        file: { name: fileKey, content, filename: filename ?? (content instanceof File ? content.name : 'file') },
      })
    const { statusCode, data } = await (attempt ? attempt.send(send) : send())
    const body = readJson(data as string) as { message?: string } | null
    // A 401 is returned like a success so that runRequest gets to judge it; other statuses become
    // errors that carry their statusCode.
    if (statusCode !== 200 && statusCode !== 401)
      throw Object.assign(new Error(body?.message || `上传失败，状态码：${statusCode}`), { statusCode })
    return { statusCode, data: body }
  }
  return runRequest(start, { isQuiet: true }) as ReplyTo<`POST ${Path}`>
}

export const requestDownload = ({ url }: { url: string }, onProgress?: (progress: Progress) => void, loading = true) =>
  withLoading(loading ? '准备下载...' : undefined, async () => {
    const address = url.startsWith('http') ? url : `${$baseURL}${url}`
    // Session headers go only to the origin of $baseURL; a file on another host is requested
    // without them.
    const ownHost = new URL(address).origin === new URL($baseURL).origin
    const reportProgress = (progress: Progress) => {
      onProgress?.(progress)
      if (loading) showLoading(`下载中 ${progress.progress}%`)
    }
    const header = ownHost ? getRequestHeaders(url) : {}
    // Percentages appear only when the caller passes onProgress, since reportProgress is not
    // handed over otherwise.
    const reply = await download(address, header, onProgress && reportProgress).catch((failure) => {
      showRequestError({ message: '下载失败，请检查网络连接' })
      throw failure
    })
    if (reply.statusCode !== 200) {
      showRequestError({ message: '下载失败' })
      throw new Error(`下载失败，状态码：${reply.statusCode}`)
    }
    if (loading) showToast('下载成功', { icon: 'success' })
    return reply
  })
