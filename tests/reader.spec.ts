/*
 * Exercises the book reader, which runs in an iframe inside the app page, with mouse, touch and
 * injected network trouble. Helpers turn page units, 900 by 1273 for a whole sheet, into screen
 * pixels and back, so the same coordinates hold at any zoom or window size. The tests check that
 * marks, bookmarks and progress outlive reloads, failures and lost sessions, and that similar
 * gestures are told apart. Routes and faults have to be in place before the requests they are
 * meant to affect.
 */
import type { Page } from '@playwright/test'
import type { ServerBookmark } from '@contract/bookmarks'
import { expect, expectPage, openAs, signInByPassword, test, top, topButton, type Backend } from './app'
import { swipe } from './gestures'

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
    // Init scripts run in the outer page too, which must keep its real focus.
    if (window === window.top) return
    // An own property on this document shadows the inherited getter, so code that asks for the
    // focused element gets an input.
    Object.defineProperty(document, 'activeElement', { value: document.createElement('input') })
  })
  await openAs(page, backend, '100101', ADDRESS)
  await whenOpen(page)
}

const press = (page: Page, id: string) => readerIn(page).locator(`#${id}`).click()

/** Drags through spots given in page units. */
async function drag(page: Page, ...spots: [number, number][]) {
  // The stage is measured at each call, because zooming, panning or resizing moves it. On a stage
  // 450 px wide, x 300 lands 150 px from its left edge.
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

type Spot = [x: number, y: number]

/** Moves two fingers over the screen at once, the first of which lands first. */
async function pinch(page: Page, from: [Spot, Spot], to: [Spot, Spot]) {
  // Playwright's touchscreen offers taps but no second finger, so the touches go through the
  // DevTools protocol, which ties this helper to Chromium.
  const client = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', spots: Spot[]) =>
    client.send('Input.dispatchTouchEvent', { type, touchPoints: spots.map(([x, y], id) => ({ x, y, id })) })
  // One finger lands alone first, as on a real screen, so the reader may already have begun a
  // stroke or swipe when the second arrives.
  await touch('touchStart', from.slice(0, 1))
  await touch('touchStart', from)
  // Both fingers advance by quarters of their way: a finger going from 100 to 60 passes 90, 80 and
  // 70.
  for (const step of [0.25, 0.5, 0.75, 1])
    await touch(
      'touchMove',
      from.map(([x, y], finger) => [x + (to[finger]![0] - x) * step, y + (to[finger]![1] - y) * step]),
    )
  await touch('touchEnd', [])
}

/** Where a spot, given in page units, lies on the screen. */
async function onScreen(page: Page, [x, y]: Spot) {
  const box = (await readerIn(page).locator('#book-stage').boundingBox())!
  return [box.x + (x * box.width) / 900, box.y + (y * box.height) / 1273] as const
}

/** The marks' corners in page units, measured on the screen and rounded to tens. */
const markCorners = (page: Page) =>
  marks(page).evaluateAll((elements) => {
    const sheet = elements[0]!.closest('.image-page')!.querySelector('img')!.getBoundingClientRect()
    // Heights are divided by the sheet's width as well, because both directions have the same
    // scale. On a sheet 360 px wide, 121 px give 30.25, then 30, then 300 units.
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
  // The freehand stroke counts by its bounding box: its spots span 300 to 600 across and 550 to
  // 600 down.
  expect(await markCorners(page)).toEqual(drawn)

  // A smaller window and a fresh load show that the marks' places do not depend on the pixels they
  // were drawn at.
  await page.setViewportSize({ width: 360, height: 560 })
  await page.reload()
  await whenOpen(page)
  expect(await markCorners(page)).toEqual(drawn)

  await press(page, 'drawMode')
  await press(page, 'undoDrawing')
  // The undo leaves two of the three marks, and that must still hold after the session is revoked
  // and the user signs in anew.
  await backend.post('/test/revoke', { userCode: '100101' })
  await page.reload()
  await signInAgain(page, '100101')
  await expect(marks(page)).toHaveCount(2)
})

async function signInAgain(page: Page, userCode: string) {
  await signInByPassword(page, userCode)
  await page.waitForURL(/recommend/)
  // Going to the address directly could be a mere change of hash in the loaded app; the blank page
  // forces a full load.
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
  // With the list failing as well, the reader cannot learn from the server that its bookmark was
  // stored.
  await page.route('**/api/Bookmark/list*', (route) => route.fulfill({ json: { code: 500 } }))
  await openBook(page, backend)
  await press(page, 'nextBtn')
  await press(page, 'bookmarkBtn')
  await press(page, 'addBookmark')
  await readerIn(page).getByLabel('备注').fill('换指')
  await press(page, 'bmSave')
  await expect(rows).toHaveText([/第2页.*换指/s])
  await expect(rows).toBeInViewport()
  await expect.poll(async () => (await backend.requests('/api/bookmark/add')).length).toBeGreaterThan(1)

  await page.unrouteAll({ behavior: 'wait' })
  await page.goto('about:blank')
  const listed = page.waitForResponse(/Bookmark\/list/)
  await page.goto(ADDRESS)
  // An array has to match in length too, so a second copy of the bookmark would fail here.
  expect((await (await listed).json()).data as ServerBookmark[]).toMatchObject([{ pageNumber: 2, note: '换指' }])
  await readerIn(page).getByRole('button', { name: '取消' }).click()
  await press(page, 'bookmarkBtn')
  await expect(rows).toContainText('换指')
  await rows.getByTitle('跳转', { exact: true }).click()
  await expect(shownPage(page).getByAltText('第2页')).toBeVisible()
  await rows.getByTitle('删除书签').click()
  await expect(rows).toHaveText(['暂无书签'])
})

test('a bookmark that the account has no room for says so, and is saved once another is gone', async ({
  page,
  backend,
}) => {
  const rows = readerIn(page).locator('#bookmarkList li')
  const reason = '最多保存1000个书签，请先删除不需要的'
  const addBookmark = async () => {
    await press(page, 'addBookmark')
    await press(page, 'bmSave')
  }
  await openBook(page, backend)
  await press(page, 'bookmarkBtn')
  await addBookmark()
  await expect(rows).toHaveText([/第1页/])
  // The first bookmark has to reach the server before the fault is set, or it could be refused
  // itself.
  await expect.poll(async () => (await backend.requests('/api/bookmark/add')).length).toBe(1)

  await backend.fault('/api/bookmark/add', { body: { code: 202, message: reason } })
  await addBookmark()
  await expect(readerIn(page).getByRole('dialog', { name: '提示' })).toContainText(reason)
  await readerIn(page).getByRole('button', { name: '确定' }).click()
  await expect(rows).toContainText(['第1页', reason])
  await rows.first().getByTitle('删除书签').click()
  await expect(rows).toHaveCount(1)
  await expect(rows).not.toContainText(reason)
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
  // The share counts the pages before the current one: page 10 of 10 gives 9/10, or 90%.
  await expect(readerIn(page).getByRole('dialog')).toContainText('检测到上次阅读进度：第10页 (90%)')
  await readerIn(page).getByRole('button', { name: '继续' }).click()
  await expect(readerIn(page).locator('#currentPageDisplay')).toHaveText('10')
})

test('a long press collapses the menu, and its click does not reopen it', async ({ page, backend }) => {
  await openBook(page, backend)
  await readerIn(page).locator('#menuToggle').hover()
  await page.mouse.down()
  await expect(readerIn(page).locator('#mainMenu')).toHaveClass(/collapsed/)
  // The collapse can move the button, so the pointer is brought back onto it; otherwise the
  // release might make no click to ignore.
  await readerIn(page).locator('#menuToggle').hover()
  await page.mouse.up()
  await expect(readerIn(page).locator('#mainMenu')).toHaveClass(/collapsed/)
  await press(page, 'menuToggle')
  await expect(readerIn(page).locator('#drawMode')).toBeVisible()
})

test('a reader that does not load is tried three times, and then offers to try again', async ({ page, backend }) => {
  let tries = 0
  await page.route('**/reader.html*', (route) => ((tries += 1), route.abort()))
  await openAs(page, backend, '100101', ADDRESS)
  await expect(top(page)).toContainText('打开失败')
  expect(tries).toBe(3)
  await page.unrouteAll()
  await topButton(page, '重试').click()
  await whenOpen(page)
})

test('a lost line is not taken for a missing book', async ({ page, backend }) => {
  await page.route('**/api/Book/*AllBooks', (route) => route.abort())
  await page.route('**/api/Book/*AllPublicBooks', (route) => route.abort())
  await openAs(page, backend, '100101', ADDRESS)
  await expect(top(page)).toContainText('加载失败，请检查网络后重试')
  await page.unrouteAll()
  await topButton(page, '重试').click()
  await whenOpen(page)
})

test('a session that ends while a book opens leads to the sign-in page without an error', async ({ page, backend }) => {
  await page.addInitScript(() => {
    // An error might flash up and vanish before an assertion sees it, so the text is collected
    // whenever the document changes.
    const texts = Object.assign(window, { shownTexts: '' })
    const note = () => (texts.shownTexts += document.body?.innerText)
    new MutationObserver(note).observe(document, { childList: true, subtree: true, characterData: true })
  })
  await openAs(page, backend, '100101', '/#/page_tools/pages/books/public')
  for (const list of ['GetUserAllBooks', 'GetAllPublicBooks'])
    await backend.fault(`/api/Book/${list}`, { body: { code: 401 } })
  await top(page).getByRole('article').first().getByRole('button').first().click()
  await expectPage(page, 'pages/login/login')
  const texts = await page.evaluate(() => (window as unknown as { shownTexts: string }).shownTexts)
  // Finding the loading text proves that the recorder worked; without it the next check could pass
  // on an empty record.
  expect(texts).toContain('加载中')
  expect(texts).not.toMatch(/未找到书籍|加载失败/)
})

test('the reader works while an older window blocks its database', async ({ page, backend }) => {
  await page.addInitScript(() => {
    // An open connection at version 4 without a versionchange handler blocks an upgrade to a
    // higher version. The request is kept on the window so that the connection is not collected
    // and closed.
    if (window === window.top) Object.assign(window, { older: indexedDB.open('documentReaderDB', 4) })
  })
  await openBook(page, backend)
  await press(page, 'nextBtn')
  await page.reload()
  await expect(readerIn(page).getByRole('dialog')).toContainText('第2页 (10%)')
})

test('a pinch in draw mode leaves no mark and brings what the tools cover within reach', async ({ page, backend }) => {
  await page.setViewportSize({ width: 360, height: 640 })
  await openBook(page, backend)
  await press(page, 'drawMode')
  await expect(readerIn(page).locator('#drawingTools')).toBeVisible()
  const [x, y] = await onScreen(page, [450, 700])
  // The fingers stay 80 px apart and move up 200 px, so this pans without asking for a zoom.
  await pinch(
    page,
    [
      [x - 40, y],
      [x + 40, y],
    ],
    [
      [x - 40, y - 200],
      [x + 40, y - 200],
    ],
  )
  await page.waitForTimeout(150)
  // The stroke ends close to the sheet's bottom edge at 1273. The single mark must be this one,
  // with none left by the finger that landed first.
  await drag(page, [300, 1180], [600, 1260])
  await expect(marks(page)).toHaveCount(1)
  expect(await markCorners(page)).toEqual([[300, 1180, 600, 1260]])
})

test('a tap right after a stroke undoes it', async ({ page, backend }) => {
  await openBook(page, backend)
  await press(page, 'drawMode')
  const undo = (await readerIn(page).getByTitle('撤销').boundingBox())!
  await swipe(page, [100, 250], [250, 300])
  // The first stroke stays, and each of these three is followed by its own undo, so one mark
  // remains. A tap that got lost would leave more.
  for (const y of [300, 350, 400]) {
    await swipe(page, [100, y], [250, y + 50])
    await page.waitForTimeout(100)
    await page.touchscreen.tap(undo.x + undo.width / 2, undo.y + undo.height / 2)
  }
  await expect(marks(page)).toHaveCount(1)
})

test('a pinch keeps the place under the fingers', async ({ page, backend }) => {
  await openBook(page, backend)
  const spot: Spot = [600, 900]
  const [x, y] = await onScreen(page, spot)
  // The midpoint of the fingers moves 20 px left and 20 px up while their distance doubles from 60
  // to 120 px. The spot that lay under the midpoint has to follow it to within 3 px.
  await pinch(
    page,
    [
      [x - 30, y],
      [x + 30, y],
    ],
    [
      [x - 80, y - 20],
      [x + 40, y - 20],
    ],
  )
  await expect(readerIn(page).locator('#zoomLevel')).toContainText('已放大')
  const [laterX, laterY] = await onScreen(page, spot)
  expect(Math.hypot(laterX - (x - 20), laterY - (y - 20))).toBeLessThan(3)
})

test('the page fits whatever the window becomes, and 重置缩放 returns to that', async ({ page, backend }) => {
  await openBook(page, backend)
  const room = () => readerIn(page).locator('#book-viewport').boundingBox()
  const sheet = () => readerIn(page).locator('#book-stage').boundingBox()
  /** The page's share of the window in the tighter direction. */
  async function fit() {
    const [outer, inner] = [(await room())!, (await sheet())!]
    // In a room of 844 by 390 the height is tighter: a sheet 382 px high is about 270 px wide,
    // giving 0.98 and 0.32, of which the larger counts.
    return Math.max(inner.width / outer.width, inner.height / outer.height)
  }
  for (const [width, height] of [
    [844, 390],
    [820, 1180],
    [1400, 900],
    [568, 320],
    [390, 844],
  ] as const) {
    await page.setViewportSize({ width, height })
    await expect.poll(fit).toBeCloseTo(0.98, 2)
    expect((await room())!.width).toBe(width)
  }
  await press(page, 'menuToggle')
  await press(page, 'zoomIn')
  // The window changes while the page is zoomed, so the reset has to fit the present window and
  // not the one in which zooming began.
  await page.setViewportSize({ width: 844, height: 390 })
  await press(page, 'resetZoom')
  await expect.poll(fit).toBeCloseTo(0.98, 2)
})

test('the last page turned before leaving reaches the server at once', async ({ page, backend }) => {
  const completed = top(page).locator('dl > div', { hasText: '已读完' })
  await openAs(page, backend, '100101', '/#/page_tools/pages/books/my')
  await expect(completed).toHaveText('已读完1')
  await top(page).getByRole('article').filter({ hasText: '视唱入门二十七条' }).click()
  await whenOpen(page)
  await press(page, 'nextBtn')
  // Leaving at once gives a delayed report no time, so the page turn must not wait for a timer to
  // be sent.
  await page.goBack()
  await expect
    .poll(async () => (await backend.requests(PROGRESS)).at(-1)?.body)
    .toEqual({ bookId: '1', currentPage: 2 })

  await top(page).getByRole('article').filter({ hasText: '视唱入门二十七条' }).click()
  await readerIn(page).getByRole('button', { name: '取消' }).click()
  await press(page, 'menuToggle')
  await press(page, 'gotoLast')
  await expect(shownPage(page).getByAltText('第10页')).toBeVisible()
  await page.goBack()
  await expect(completed).toHaveText('已读完2')
})
