import type { Page } from '@playwright/test'
import type { ServerBookmark } from '@contract/bookmarks'
import { expect, openAs, signInByPassword, test, top, type Backend } from './app'

const ADDRESS = '/#/page_tools/pages/books/reader?id=1'
const PROGRESS = '/api/Book/UpdateReadingProgress'

const readerIn = (page: Page) => page.frameLocator('iframe')
const shownPage = (page: Page) => readerIn(page).locator('#book .image-page:visible')
const marks = (page: Page) => shownPage(page).locator('svg > *')

async function whenOpen(page: Page) {
  await expect(shownPage(page)).toBeVisible()
  await expect(readerIn(page).locator('#loading')).toBeHidden()
}

async function openBook(page: Page, backend: Backend) {
  // The menu stays while a field has the focus; otherwise it might hide by itself on a slow machine.
  await page.addInitScript(() => {
    if (window === window.top) return
    Object.defineProperty(document, 'activeElement', { value: document.createElement('input') })
  })
  await openAs(page, backend, '100101', ADDRESS)
  await whenOpen(page)
}

const press = (page: Page, id: string) => readerIn(page).locator(`#${id}`).click()

/** Drags through spots given in page units. */
async function drag(page: Page, ...spots: [number, number][]) {
  const box = (await readerIn(page).locator('#book-stage').boundingBox())!
  for (const [index, [x, y]] of spots.entries()) {
    await page.mouse.move(box.x + (x * box.width) / 900, box.y + (y * box.height) / 1273, { steps: 3 })
    if (!index) await page.mouse.down()
  }
  await page.mouse.up()
}

async function draw(page: Page, tool: string, ...spots: [number, number][]) {
  await readerIn(page).getByTitle(tool, { exact: true }).click()
  await drag(page, ...spots)
}

/** The marks' corners in page units, measured on the screen and rounded to tens. */
const markCorners = (page: Page) =>
  marks(page).evaluateAll((elements) => {
    const sheet = elements[0]!.closest('.image-page')!.querySelector('img')!.getBoundingClientRect()
    const units = (length: number) => Math.round((length / sheet.width) * 90) * 10
    return elements
      .map((element) => element.getBoundingClientRect())
      .map((box) =>
        [box.left - sheet.left, box.top - sheet.top, box.right - sheet.left, box.bottom - sheet.top].map(units),
      )
  })

test('marks drawn at any zoom lie where they were drawn in another window, and outlive a sign-out', async ({
  page,
  backend,
}) => {
  test.slow()
  await openBook(page, backend)
  await press(page, 'drawMode')
  await draw(page, '矩形', [300, 400], [500, 500])
  await draw(page, '画笔', [300, 550], [400, 600], [600, 560])
  await press(page, 'menuToggle')
  await press(page, 'zoomIn')
  await press(page, 'zoomIn')
  await expect(readerIn(page).locator('#zoomLevel')).toContainText('已放大')
  await draw(page, '箭头', [350, 620], [450, 720])
  const drawn = [
    [300, 400, 500, 500],
    [300, 550, 600, 600],
    [350, 620, 450, 720],
  ]
  expect(await markCorners(page)).toEqual(drawn)

  await page.setViewportSize({ width: 360, height: 560 })
  await page.reload()
  await whenOpen(page)
  expect(await markCorners(page)).toEqual(drawn)

  await press(page, 'drawMode')
  await press(page, 'undoDrawing')
  await backend.post('/test/revoke', { userCode: '100101' })
  await page.reload()
  await signInAgain(page, '100101')
  await expect(marks(page)).toHaveCount(2)
})

async function signInAgain(page: Page, userCode: string) {
  await signInByPassword(page, userCode)
  await page.waitForURL(/recommend/)
  await page.goto('about:blank')
  await page.goto(ADDRESS)
  await whenOpen(page)
}

test('a bookmark saved while the server fails is listed, and later stands on the server once', async ({
  page,
  backend,
}) => {
  const rows = readerIn(page).locator('#bookmarkList li')
  // The server stores the bookmark each time, but its replies are lost.
  await page.route('**/api/bookmark/add', (route) => route.fetch().then(() => route.abort()))
  await page.route('**/api/Bookmark/list*', (route) => route.fulfill({ json: { code: 500 } }))
  await openBook(page, backend)
  await press(page, 'nextBtn')
  await press(page, 'bookmarkBtn')
  await press(page, 'addBookmark')
  await readerIn(page).getByLabel('备注').fill('换指')
  await press(page, 'bmSave')
  await press(page, 'bookmarkBtn')
  await expect(rows).toHaveText([/第2页/])
  await expect.poll(async () => (await backend.requests('/api/bookmark/add')).length).toBeGreaterThan(1)

  await page.unrouteAll({ behavior: 'wait' })
  await page.goto('about:blank')
  const listed = page.waitForResponse(/Bookmark\/list/)
  await page.goto(ADDRESS)
  expect((await (await listed).json()).data as ServerBookmark[]).toMatchObject([{ pageNumber: 2, note: '换指' }])
  await readerIn(page).getByRole('button', { name: '取消' }).click()
  await press(page, 'bookmarkBtn')
  await rows.getByTitle('跳转', { exact: true }).click()
  await expect(shownPage(page).getByAltText('第2页')).toBeVisible()
  await rows.getByTitle('删除书签').click()
  await expect(rows).toHaveText(['暂无书签'])
})

test('swipes and jumps turn pages, the progress reaches the server and is offered again', async ({ page, backend }) => {
  await openBook(page, backend)
  expect(await page.locator('iframe').getAttribute('src')).toMatch(
    /\?fileId=1&fileName=[^&]+&totalPages=10&useNativeNav=1&_t=\d+$/,
  )
  await drag(page, [600, 400], [300, 400])
  await expect(shownPage(page).getByAltText('第2页')).toBeVisible()

  await press(page, 'menuToggle')
  await press(page, 'gotoLast')
  await expect
    .poll(async () => (await backend.requests(PROGRESS)).at(-1)?.body)
    .toEqual({ bookId: '1', currentPage: 10 })

  await page.reload()
  await expect(readerIn(page).getByRole('dialog')).toContainText('检测到上次阅读进度：第10页 (90%)')
  await readerIn(page).getByRole('button', { name: '继续' }).click()
  await expect(readerIn(page).locator('#currentPageDisplay')).toHaveText('10')
})

test('a long press collapses the menu, and its click does not reopen it', async ({ page, backend }) => {
  await openBook(page, backend)
  await readerIn(page).locator('#menuToggle').hover()
  await page.mouse.down()
  await expect(readerIn(page).locator('#mainMenu')).toHaveClass(/collapsed/)
  await readerIn(page).locator('#menuToggle').hover()
  await page.mouse.up()
  await expect(readerIn(page).locator('#mainMenu')).toHaveClass(/collapsed/)
  await press(page, 'menuToggle')
  await expect(readerIn(page).locator('#drawMode')).toBeVisible()
})

test('a reader that does not load is tried three times', async ({ page, backend }) => {
  let tries = 0
  await page.route('**/reader.html*', (route) => ((tries += 1), route.abort()))
  await openAs(page, backend, '100101', ADDRESS)
  await expect(top(page)).toContainText('打开失败')
  expect(tries).toBe(3)
})

test('the reader works while an older window blocks its database', async ({ page, backend }) => {
  await page.addInitScript(() => {
    if (window === window.top) Object.assign(window, { older: indexedDB.open('documentReaderDB', 4) })
  })
  await openBook(page, backend)
  await press(page, 'nextBtn')
  await page.reload()
  await expect(readerIn(page).getByRole('dialog')).toContainText('第2页 (10%)')
})
