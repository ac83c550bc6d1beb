// Downloads and saves files, encodes pictures, and finds those that the server keeps for the app.
import { showToast } from '@/shell/feedback'
import { readAsDataUrl, releasePath } from '@/shell/localFiles'
import { native } from '@/shell/native'
import { download, type Progress } from '@/shell/network'
import { checkAccess } from './permissionHelper'
import { $baseURL, withLoading } from './request'

const staticFileBase = `${$baseURL}/weixinMini_static`

/** The address of a picture or sound that the server keeps for the app; other addresses stay. */
export function getOnlineImage(path: string) {
  const [, place] = path.split('static')
  return place === undefined ? path : `${staticFileBase}${place}`
}

/** A picture as base64 text without a prefix, as the server takes it. */
export const getImageTobase64_url = async (path: string) => (await readAsDataUrl(path)).replace(/^.*;base64,/, '')

/** A picture as a data URL. A remote one gets the type `extension`, a local one keeps its own. */
export async function urlToBase64(source: string, extension = 'png') {
  if (!source.startsWith('http')) return readAsDataUrl(source)
  return `data:image/${extension};base64,${await getImageTobase64_url(await fetchFile(source))}`
}

export const fileNameOf = (url: string) => decodeURIComponent(new URL(url, $baseURL).pathname.split('/').at(-1)!)

async function fetchFile(url: string, onProgress?: (progress: Progress) => void) {
  const { statusCode, tempFilePath } = await download(url, undefined, onProgress)
  if (statusCode !== 200) throw new Error(`下载失败，状态码：${statusCode}`)
  return tempFilePath
}

async function saveToAlbum(path: string, name: string) {
  try {
    await native.saveToAlbum(path, name)
    showToast('保存成功')
  } catch (error) {
    console.error('保存失败:', error)
    showToast('保存失败')
    void checkAccess('photoLibrary')
  }
}

/** Downloads a video and saves it to the album; ends with the download, and rejects when that fails. */
export async function saveVideoAPP(url: string, onProgress: (progress: Progress) => void) {
  const path = await fetchFile(url, onProgress)
  void saveToAlbum(path, fileNameOf(url))
}

/** Downloads a video and returns its local path. */
export const downloadVideoAPP = (url: string, onProgress?: (progress: Progress) => void) => fetchFile(url, onProgress)

/** Downloads a file and keeps nothing of it. */
export async function downloadFile(url: string) {
  try {
    releasePath(await fetchFile(url))
  } catch (error) {
    console.error('下载文件失败：', error)
  }
}

/** Saves a local ("tmp") or remote ("url") picture to the album. */
export async function saveImageWeiXin(path: string, kind: 'tmp' | 'url') {
  const isRemote = kind === 'url'
  try {
    await withLoading('保存中...', async () =>
      native.saveToAlbum(isRemote ? await fetchFile(path) : path, isRemote ? fileNameOf(path) : `${Date.now()}.png`),
    )
    showToast(isRemote ? '图片保存至手机相册' : '图片保存成功', { icon: 'success' })
  } catch (error) {
    console.error('图片保存失败:', error)
    showToast('图片保存失败', { icon: 'error' })
  }
}

/** Downloads a document and opens it where it can be kept or shared. */
export async function saveExcelApp(url: string) {
  try {
    await native.openDocument(await fetchFile(url), fileNameOf(url))
  } catch (error) {
    console.error('下载文件失败：', error)
    showToast('下载失败，请检查网络后重试')
  }
}
