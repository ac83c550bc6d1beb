import { expect, type FrameLocator, type Page } from '@playwright/test'
import type { TestRoomStudent } from '../contract/school/rooms'
import { button, openAs } from './app'
import type { Backend } from './backend'
import { allowMedia } from './phone'

export const INVIGILATOR = '100002'
export const UPLOAD_PATH = '/artTestController/UploadTestStudentVideoApp'

type Screen = Page | FrameLocator

export const rowOf = (screen: Screen, name: string) =>
  screen.getByRole('region', { name: '考生名单' }).getByRole('row', { name })

/** The room's examinees as the server has them. */
export async function serverList(page: Page, testRoomID: number) {
  const token = await page.evaluate<string>("JSON.parse(localStorage.getItem('Authorization'))")
  const reply = await page.request.post('/artTestController/GetSchoolTestRoomStudentList', {
    headers: { Authorization: token },
    data: { testRoomID },
  })
  return (await reply.json()).data as TestRoomStudent[]
}

/** Goes from the invigilator's room page to its recorder, and opens the list there. */
export async function openRecorder(page: Page, backend: Backend, testRoomID: number) {
  await openAs(
    page,
    backend,
    INVIGILATOR,
    `/#/page_examinationVideo/pages/exnVideoPlay?rush=2&testRoomID=${testRoomID}`,
  )
  const pending = page.getByRole('button', { name: /^待录制/ }).first()
  await pending.waitFor()
  await allowMedia(page)
  await pending.click()
  await page.getByRole('dialog').getByRole('button').last().click()
  await page.getByRole('button', { name: /^(学生)?列表$/ }).click()
  await expect(page.getByText('正在准备相机…')).toBeHidden({ timeout: 30_000 })
}

/** Stops the recording once the camera has given a slice of it. */
export async function stopRecording(screen: Screen, name = '结束录制') {
  const clock = screen.getByRole('timer')
  await expect(clock).toBeVisible({ timeout: 30_000 })
  await expect(clock).not.toHaveText(await clock.innerText(), { timeout: 30_000 })
  await button(screen, name).click()
}

/** Records an examinee of the open list, and confirms the upload. */
export async function recordTake(page: Page, name: string) {
  await rowOf(page, name).getByRole('button', { name: '待录制' }).click()
  await stopRecording(page)
  await expect(page.getByRole('dialog')).toContainText(`考生: ${name}`)
  await button(page, '上传').click()
}
