/*
 * Drives the book store and the shelf in a browser, from adding and removing a book to uploading a
 * PDF and opening the public book page by its address. The tests sign in through `openAs` and, on
 * the shelf and store pages, find books as `article` elements of the top page. Failures come from
 * `backend.fault`, which has to be set after the first load and before the step whose request it
 * should hit.
 */
import type { Page } from '@playwright/test'
import { expect, openAs, pickFiles, test, top } from './app'
import { expectBriefText } from './briefTexts'

const student = '100101'
const books = '/#/page_tools/pages/books'

// The shelf button stands still.
test.use({ contextOptions: { reducedMotion: 'reduce' } })

const cards = (page: Page) => top(page).getByRole('article')

async function pickFile(page: Page, name: string, buffer: Buffer) {
  await pickFiles(page.getByText('支持 PDF、EPUB、TXT'), { name, buffer, mimeType: 'application/pdf' })
  await expect(page.getByRole('dialog').getByText(name)).toBeVisible()
}

/** The main colour, "r", "g" or "b", in the middle of a picture. */
const colourOf = (page: Page, address: string) =>
  page.evaluate(async (src) => {
    const picture = Object.assign(new Image(), { src })
    await picture.decode()
    const context = new OffscreenCanvas(9, 9).getContext('2d')!
    // The whole picture is squeezed into 9 × 9 pixels, so pixel (4, 4) lies in its middle.
    context.drawImage(picture, 0, 0, 9, 9)
    const channels = [...context.getImageData(4, 4, 1, 1).data.slice(0, 3)]
    // A channel counts when it is above 128: pure red (255, 0, 0) gives "r" and blue gives "b",
    // while white would give "rgb" and black an empty string.
    return ['r', 'g', 'b'].filter((_, channel) => channels[channel]! > 128).join('')
  }, address)

test('a book from the store stands on the shelf until it is removed', async ({ page, backend }) => {
  await openAs(page, backend, student, `${books}/public`)
  await expect(top(page).getByRole('button', { name: '更多' })).toHaveCount(12)
  // The wait starts before the click, since a response that came earlier would be missed.
  const added = page.waitForResponse(/AddPublicBookToMyBookshelf/)
  await cards(page).filter({ hasText: '每日视唱大全' }).getByText('加入书架').click()
  await added

  await page.getByRole('button', { name: '我的书架' }).click()
  await expect(cards(page)).toHaveCount(6)
  // Set once the shelf has loaded, so that the fault meets the reload after the removal.
  await backend.fault('/api/Book/GetUserAllBooks', { body: { code: 500 } })
  await cards(page).filter({ hasText: '每日视唱大全' }).getByText('移除').click()
  // A store book is merely taken off the shelf, so its dialog must not speak of deleting, unlike
  // that of an uploaded book.
  await expect(page.getByRole('dialog')).not.toContainText('删除')
  await page.getByRole('button', { name: '确定' }).click()
  // The failed reload leaves the other books where they are.
  await expect(page.getByRole('button', { name: '重试' })).toBeAttached()
  await expect(cards(page)).toHaveCount(5)
})

test('a failed page of a type is asked for again', async ({ page, backend }) => {
  await openAs(page, backend, student, `${books}/public-list?typeId=1`)
  await expect(cards(page)).toHaveCount(20)
  await backend.fault('/api/Book/GetPublicBooksByType', { body: { code: 500 } })
  await cards(page).last().scrollIntoViewIfNeeded()
  await page.getByRole('button', { name: '重试' }).click()
  // The 20 books of the first page stay, and the retried page adds 6.
  await expect(cards(page)).toHaveCount(26)
})

test('a PDF printed by the browser becomes a book that shows its own pages', async ({ page, backend }) => {
  test.slow()
  // One colour per sheet tells later which page a picture shows.
  const sheets = ['red', 'blue'].map((colour) => `<h1 style="height:95vh;margin:0;background:${colour}">练习曲</h1>`)
  await page.setContent(sheets.join('<div style="break-after:page"></div>'))
  const pdf = await page.pdf({ format: 'A4', printBackground: true })

  await openAs(page, backend, student, `${books}/my`)
  await page.getByRole('button', { name: '上传书籍' }).click()
  await expect(page.getByRole('button', { name: '请选择文件' })).toBeDisabled()
  await pickFile(page, '练习曲 #1.pdf', pdf)
  await expectBriefText(page, '上传成功', () => page.getByRole('button', { name: '上传', exact: true }).click())

  const card = cards(page).filter({ hasText: '练习曲 #1' })
  const cover = (await card.locator('img').getAttribute('src'))!
  expect(await colourOf(page, cover)).toBe('r')
  // The cover's address ends in its page number, so `2.svg` is the second, blue page.
  expect(await colourOf(page, cover.replace(/1\.svg$/, '2.svg'))).toBe('b')

  await card.getByText('练习曲 #1').click()
  await expect(top(page).getByText('共 2 页')).toBeVisible()
  await expect(page.frameLocator('iframe').locator(`img[src^="${cover}"]`).first()).toBeVisible()

  await page.goBack()
  await card.getByText('移除').click()
  await expect(page.getByRole('dialog')).toContainText('永久删除')
})

test('the page of public books shows them when it is opened by its address, or asks to sign in', async ({
  page,
  backend,
}) => {
  const address = '/hybrid/html/public-books.html'
  await page.goto(address)
  await expect(page.getByRole('alert')).toContainText('请在应用中登录后重试')
  await openAs(page, backend, student)
  await page.goto(address)
  await expect(page.getByRole('listitem').first()).toContainText(/共 \d+ 页/)
})
