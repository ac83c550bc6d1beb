/*
 * Drags, pinches and turns a two-coloured picture in the wallpaper cropper and judges each result
 * by the size and two corner colours of the preview. `preview` returns to the editor afterwards,
 * so the gestures build on one another until the reset. The upload at the end fails once and then
 * succeeds.
 */
import type { Page } from '@playwright/test'
import { expect, expectPage, openAs, test } from './app'

const UPLOAD = '/user/UpdateUserBackgroundImg'
const redAndBlue =
  '<svg xmlns="http://www.w3.org/2000/svg" width="1600" height="400"><path d="M0 0h800v400H0z" fill="red"/><path d="M800 0h800v400H800z" fill="blue"/></svg>'

/** The size of the previewed crop, and the colours of its top left and bottom right corners. */
async function preview(page: Page) {
  await page.getByRole('button', { name: '预览' }).click()
  const result = await page.getByAltText('裁剪结果').evaluate(async (picture: HTMLImageElement) => {
    // Waits until the picture is loaded, since its natural size is 0 before that.
    await picture.decode()
    const { naturalWidth: width, naturalHeight: height } = picture
    const context = new OffscreenCanvas(width, height).getContext('2d')!
    context.drawImage(picture, 0, 0)
    const colour = (x: number, y: number) => {
      const [red, green] = context.getImageData(x, y, 1, 1).data
      // Green is tested first because white is high in both channels: white gives 255 and 255, red
      // 255 and 0, blue 0 and 0.
      return green! > 128 ? 'white' : red! > 128 ? 'red' : 'blue'
    }
    return `${width}×${height} ${colour(2, 2)} ${colour(width - 3, height - 3)}`
  })
  await page.getByRole('button', { name: '返回编辑' }).click()
  await expect(page.getByAltText('裁剪结果')).toBeHidden()
  return result
}

test('a wallpaper is dragged, pinched and turned without leaving a gap, then uploaded', async ({ page, backend }) => {
  await openAs(page, backend, '100101', '/#/pages/message/likes')
  await expectPage(page, 'pages/message/likes')
  const imgSrc = await page.evaluate(
    (svg) => URL.createObjectURL(new Blob([svg], { type: 'image/svg+xml' })),
    redAndBlue,
  )
  // Only the hash changes, so the document stays, and with it the blob address that belongs to it.
  await page.goto(`/#/page_homepage/pages/wallpaperCropper/wallpaperCropper?${new URLSearchParams({ imgSrc })}`)
  expect(await preview(page)).toBe('750×720 red blue')

  await page.mouse.move(30, 300)
  await page.mouse.down()
  await page.mouse.move(380, 600, { steps: 3 })
  await page.mouse.up()
  // The drag goes 350 px right and 300 px down. Both corners are red, so the crop now lies in the
  // left half and shows no white gap.
  expect(await preview(page)).toBe('750×720 red red')

  const devtools = await page.context().newCDPSession(page)
  // Two fingers on a diagonal around (195, 380). A gap of 30 puts them at (165, 350) and (225,
  // 410); 60 doubles their distance.
  const fingers = (gap: number) => [-1, 1].map((side, id) => ({ id, x: 195 + side * gap, y: 380 + side * gap }))
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: fingers(30) })
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: fingers(60) })
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await expect(page.getByText('220%')).toBeVisible()

  await page.getByRole('button', { name: '重置' }).click()
  await page.getByRole('button', { name: '向左旋转' }).click()
  // A quarter turn to the left carries the right half, blue, to the top.
  expect(await preview(page)).toBe('750×720 blue red')

  await backend.fault(UPLOAD, { times: 1, body: { code: 500 } })
  for (const outcome of ['上传失败', '更换成功']) {
    await page.getByRole('dialog', { name: '裁剪墙纸' }).getByRole('button', { name: '确定' }).click()
    await expect(page.getByText(outcome)).toBeVisible()
  }
  await expectPage(page, 'pages/message/likes')
})
