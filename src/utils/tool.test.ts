/*
 * Runs the download and save helpers with a mocked network and stubbed native calls, so that a
 * test decides what the server answers and whether the album accepts a file. Results are read from
 * the feedback state and from the calls that reached the native side. The defaults set before each
 * test describe success, and a test overrides them for its failure.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/shell/feedback'
import { localFile, localPath } from '@/shell/localFiles'
import { native } from '@/shell/native'
import { download } from '@/shell/network'
import { eventually } from '../../tests/eventually'
import { $baseURL } from './request'
import { downloadFile, getOnlineImage, saveExcelApp, saveImageWeiXin, saveVideoAPP, urlToBase64 } from './tool'

vi.mock('@/shell/network')

beforeEach(() => {
  vi.spyOn(native, 'openDocument').mockResolvedValue()
  vi.spyOn(native, 'saveToAlbum').mockResolvedValue()
  vi.mocked(download).mockResolvedValue({ statusCode: 200, tempFilePath: 'blob:1' })
})

test.each([
  ['static/game/image/win.png', `${$baseURL}/weixinMini_static/game/image/win.png`],
  ['../../static/question/again.png', `${$baseURL}/weixinMini_static/question/again.png`],
  ['https://e.cn/a.png', 'https://e.cn/a.png'],
])('the image %s resolves to %s', (path, address) => {
  expect(getOnlineImage(path)).toBe(address)
})

test('a document opens under its own name; an error page is no document', async () => {
  // The name is the last part of the path, percent-decoded and without the query.
  await saveExcelApp('https://e.cn/files/%E6%88%90%E7%BB%A9.xlsx?v=1')
  expect(native.openDocument).toHaveBeenCalledWith('blob:1', '成绩.xlsx')
  vi.mocked(download).mockResolvedValue({ statusCode: 404, tempFilePath: '' })
  await saveExcelApp('https://e.cn/files/a.xlsx')
  // The count still includes the first document, so the failed download has added no call.
  expect(native.openDocument).toHaveBeenCalledOnce()
  expect(feedback.toast?.text).toBe('下载失败，请检查网络后重试')
})

test('a video that cannot be saved leads to the album permission', async () => {
  const check = vi.spyOn(native, 'requestPermission').mockResolvedValue(false)
  await saveVideoAPP('https://e.cn/a.mp4', () => {})
  // saveVideoAPP resolves once the download is done and does not wait for the album, so the toast
  // has to be polled for.
  await eventually(() => expect(feedback.toast?.text).toBe('保存成功'))
  expect(check).not.toHaveBeenCalled()
  vi.mocked(native.saveToAlbum).mockRejectedValue(new Error())
  await saveVideoAPP('https://e.cn/a.mp4', () => {})
  await eventually(() =>
    expect(feedback.modals[0]).toMatchObject({
      title: '无法访问相册',
      content: '您已经关闭相册权限,请前往权限管理中允许当前应用访问相册',
    }),
  )
  expect(feedback.toast?.text).toBe('保存失败')
})

test('a remote picture becomes a data URL of the given type; an error page is no picture', async () => {
  // The blob has no type of its own; the prefix of its data URL is replaced by one with the
  // requested type.
  vi.mocked(download).mockResolvedValueOnce({ statusCode: 200, tempFilePath: localPath(new Blob(['abc'])) })
  expect(await urlToBase64('https://e.cn/a', 'jpeg')).toBe('data:image/jpeg;base64,YWJj')
  vi.mocked(download).mockResolvedValue({ statusCode: 404, tempFilePath: '' })
  await expect(urlToBase64('https://e.cn/a')).rejects.toThrow()
})

test('a download for nothing keeps no file and fails quietly', async () => {
  const path = localPath(new Blob(['abc']))
  vi.mocked(download).mockResolvedValueOnce({ statusCode: 200, tempFilePath: path })
  await downloadFile('https://e.cn/a')
  // The path was valid before the call, so its rejection here shows that downloadFile released it.
  await expect(localFile(path)).rejects.toThrow()
  vi.mocked(download).mockRejectedValueOnce(new Error())
  await expect(downloadFile('https://e.cn/a')).resolves.toBeUndefined()
})

test.each([
  [200, '图片保存至手机相册', 1],
  [404, '图片保存失败', 0],
])('saving a picture that answers %i shows %s', async (statusCode, text, saved) => {
  vi.mocked(download).mockResolvedValue({ statusCode, tempFilePath: 'blob:1' })
  await saveImageWeiXin('https://e.cn/a.png', 'url')
  expect(feedback.toast?.text).toBe(text)
  expect(native.saveToAlbum).toHaveBeenCalledTimes(saved)
})
