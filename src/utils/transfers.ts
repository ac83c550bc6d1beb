import { showLoading, showToast } from '@/shell/feedback'
import { download, upload, type Progress } from '@/shell/network'
import { $baseURL, runRequest, getRequestHeaders, showRequestError, withLoading, type Fields } from './request'

const asTexts = (fields: Fields = {}) =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, String(value)]))

/** POST as a multipart form; the server wants one file part, which stays empty. */
export const submitMultipartForm = <Data>(url: string, fields: Fields) =>
  runRequest<Data>(async () => {
    const { statusCode, data } = await upload({
      url: `${$baseURL}${url}`,
      header: getRequestHeaders(url),
      fields: asTexts(fields),
      file: { name: 'dummy', content: new Blob([''], { type: 'text/plain' }) },
    })
    return { statusCode, data: JSON.parse(data) }
  })

export interface UploadRecord {
  url: string
  filePath: string
  fileKey?: string
  formData?: Fields
}

/** Uploads one file; returns status and reply text as they came, for the caller to check. */
export const $requestUpload = (
  { url, filePath, fileKey = 'file', formData }: UploadRecord,
  onProgress?: (progress: Progress) => void,
  hideIndicator = true,
) =>
  withLoading(hideIndicator ? undefined : '正在上传...', () =>
    upload({
      url: `${$baseURL}${url}`,
      header: getRequestHeaders(url),
      fields: asTexts(formData),
      file: { name: fileKey, path: filePath },
      onProgress,
    }).catch((failure) => {
      showRequestError(failure)
      throw failure
    }),
  )

export const requestDownload = ({ url }: { url: string }, onProgress?: (progress: Progress) => void, loading = true) =>
  withLoading(loading ? '准备下载...' : undefined, async () => {
    const address = url.startsWith('http') ? url : `${$baseURL}${url}`
    const ownHost = new URL(address).origin === new URL($baseURL).origin
    const reportProgress = (progress: Progress) => {
      onProgress?.(progress)
      if (loading) showLoading(`下载中 ${progress.progress}%`)
    }
    const header = ownHost ? getRequestHeaders(url) : {}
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
