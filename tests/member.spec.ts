/*
 * Runs two membership journeys in a browser against the test backend: the invitation poster
 * together with binding a friend's code, and redeeming an exchange code. Both begin signed in as
 * the same student through openAs. Results are judged by what the page shows, and the poster's
 * link by decoding the QR code drawn in it.
 */
import decodeQR from 'qr/decode.js'
import { expect, openAs, test } from './app'

const student = '100101'

test("the poster opens by itself with the user's link, and a friend's code from a link binds", async ({
  page,
  backend,
}) => {
  await openAs(page, backend, student, '/#/pages/InviteCode/InviteCode?show=true&inviteCode=LS6P9Q')
  const { pixels, ...size } = await page.getByAltText('邀请海报').evaluate(async (poster: HTMLImageElement) => {
    await poster.decode()
    // The decoder needs a size that fits the pixel data exactly, so an odd height is rounded down:
    // 1335 becomes 667.
    const [width, height] = [poster.naturalWidth / 2, Math.floor(poster.naturalHeight / 2)]
    const context = new OffscreenCanvas(width, height).getContext('2d')!
    context.drawImage(poster, 0, 0, width, height)
    // The bytes cross from the browser as one comma-separated string and are rebuilt into an array
    // below.
    return { width, height, pixels: context.getImageData(0, 0, width, height).data.join() }
  })
  const data = Uint8Array.from(pixels.split(','), Number)
  expect(decodeQR({ ...size, data })).toBe(`${backend.url}/pages/invite.html?inviteCode=XT8K2M`)

  await page.getByRole('button', { name: '关闭' }).click()
  await page.getByRole('button', { name: '绑定' }).click()
  await expect(page.getByRole('button', { name: '已绑定好友的邀请码' })).toContainText('林老师')
  await page.goto('/#/page_homepage/pages/systemMessage/systemMessage')
  await expect(page.getByText('您已成功绑定林老师的邀请码。')).toBeVisible()
})

test('an exchange code makes a member at once; a wrong one stays in the field', async ({ page, backend }) => {
  await openAs(page, backend, student, '/#/page_member/pages/exchange/exchange')
  const field = page.getByPlaceholder('请输入兑换码')
  await field.fill('TOLVAR202')
  await page.getByRole('button', { name: '立即兑换' }).click()
  await expect(page.getByText('兑换码不存在')).toBeVisible()
  await expect(field).toHaveValue('TOLVAR202')
  await field.fill('TOLVAR2026')
  await field.press('Enter')
  await expect(page.getByText('兑换成功')).toBeVisible()
  // After a reload the membership has to come from stored data, not from the page's memory.
  await page.reload()
  await expect(page.getByText('您已是会员')).toBeVisible()
})
