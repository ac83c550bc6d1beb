/*
 * Feeds sample replies of the file module to `processResult` and compares the whole result, so
 * that both the choice of path and the failure text are fixed for each platform.
 */
import { expect, it } from 'vitest'
import { processResult } from './filePickerPlugin'

const picked = (filePath: string, fileName: string, size = 0) => ({ success: true, file: { filePath, fileName, size } })
const failed = (message: string) => ({ success: false, message })

// The type is judged by the last part of the path: "1.pdf.exe" fails although its display name is
// "1.pdf", and "/a.pdf/pdf" fails because its last part has no dot.
it.each([
  ['ios', { success: true, files: [{ path: '/a/1.PDF', name: '乐谱', size: 9 }] }, picked('/a/1.PDF', '乐谱', 9)],
  ['ios', { success: true, paths: ['/a/乐理.epub'] }, picked('/a/乐理.epub', '乐理.epub')],
  ['ios', { success: true, files: [{ path: '/a/1.pdf.exe', name: '1.pdf' }] }, failed('不支持的文件类型')],
  ['ios', { success: false }, failed('选择失败')],
  ['android', { code: 0, path: 'content://7', absolutePath: '/a/b.txt' }, picked('/a/b.txt', 'b.txt')],
  ['android', { code: 0, path: '', absolutePath: '/a/b.txt', message: '无法复制' }, failed('无法复制')],
  ['android', { code: 0, path: 'content://7' }, failed('无效文件')],
  ['android', { code: 0, path: 'content://7', absolutePath: '/a.pdf/pdf' }, failed('不支持的文件类型')],
  ['windows', { code: 0, path: '/a.pdf', absolutePath: '/a.pdf' }, failed('未知平台')],
])('reads the reply of %s: %j', (system, reply, result) => {
  expect(processResult(reply, system)).toEqual(result)
})
