/*
 * Tests how chat messages reach a phone, are stored there and stay in place while the user reads.
 * `writeAs` plays the other party over a hub connection of its own, so messages can arrive while
 * the app is open, closed or signed out. Messages are numbered, which lets `readWholeChat` scroll
 * to the oldest one and the test then look for gaps. Where the line itself matters,
 * `routeWebSocket` is set up before the app opens, because it affects just the sockets created
 * afterwards.
 */
import { HubConnectionBuilder, LogLevel } from '@microsoft/signalr'
import type { Page } from '@playwright/test'
import {
  expect,
  expectPage,
  openAs,
  openSignedOut,
  signInByPassword,
  startSession,
  test,
  top,
  type Backend,
} from './app'
import { clickInView } from './gestures'

const student = '100101'
const teacher = '101001'

const picture = { content: '', messageType: 'image', mediaUrl: '/static/default-avatar.svg' }

/**
 * Sends the contents one after another as `userCode`, without a browser page. A string is wrapped
 * as a text message; an object such as `picture` is sent as it is.
 */
async function writeAs(
  backend: Backend,
  userCode: string,
  toUserCode: string,
  ...contents: (string | typeof picture)[]
) {
  const { token } = await startSession(backend, userCode)
  const phone = new HubConnectionBuilder()
    .withUrl(`${backend.url}/chatHub?userCode=${userCode}&token=${token}`)
    .configureLogging(LogLevel.None)
    .build()
  await phone.start()
  for (const content of contents) {
    const payload = typeof content === 'string' ? { content, messageType: 'text' } : content
    // `invoke` resolves when the hub has completed the call, so awaiting it keeps the messages in
    // order and lets none be cut off by `stop`.
    await phone.invoke('SendMessage', toUserCode, JSON.stringify(payload))
  }
  await phone.stop()
}

test('chat messages update the badge, whether the app was open or not, and are cleared on sign-out', async ({
  page,
  backend,
}) => {
  // The clock is installed before the app loads, so that the app's timers follow it and
  // `fastForward` can trigger them later.
  await page.clock.install()
  // Without unread notices, the numbers expected on the badge come from the two chat messages
  // alone.
  await backend.set(student, { unreadNotices: {} })
  await writeAs(backend, teacher, student, '明天九点上课')
  await openAs(page, backend, student)
  const messages = top(page).getByRole('button', { name: '消息' })
  await expect(messages).toHaveText(/1/)
  await writeAs(backend, teacher, student, '带上琴谱')
  await expect(messages).toHaveText(/2/)
  const stored = () => page.evaluate((key) => localStorage.getItem(key), `chat_messages_${student}`)
  // Waits until the chat is really stored; otherwise the `null` expected at the end could also
  // mean that nothing had been written yet.
  await expect.poll(async () => Object.keys(JSON.parse((await stored()) ?? '{}'))).toContain(teacher)

  await backend.post('/test/revoke', { userCode: student })
  await page.clock.fastForward(5000)
  await expectPage(page, 'pages/login/login')
  // A message that arrives after the sign-out must not bring the stored chats back.
  await writeAs(backend, teacher, student, '收到了吗')
  expect(await stored()).toBeNull()
})

test('a second window signs out with the first and leaves no chats behind', async ({ page, backend }) => {
  await openAs(page, backend, student)
  // A page of the same context shares `localStorage` with the first, as a second window of one
  // browser does.
  const second = await page.context().newPage()
  await second.goto('/')
  await expectPage(second, 'pages/recommend/recommend')
  await top(page).getByRole('button', { name: '菜单' }).click()
  await page.getByRole('button', { name: '退出登录' }).click()
  await expectPage(second, 'pages/login/login')
  await writeAs(backend, teacher, student, '收到了吗')
  expect(await second.evaluate(() => Object.keys(localStorage).filter((key) => key.startsWith('chat')))).toEqual([])
})

/**
 * `to` is excluded: `numbered(30, 32)` yields "第 30 条" and "第 31 条".
 */
const numbered = (from: number, to: number) => Array.from({ length: to - from }, (_, place) => `第 ${from + place} 条`)

/** Scrolls an open chat up to its very first message, and yields all texts that it passes. */
async function readWholeChat(page: Page, first: string) {
  // Texts are collected at each stop, because the list need not hold all messages in the document
  // at once.
  const seen = new Set<string>()
  await top(page).getByRole('region', { name: '聊天记录' }).hover()
  // Each round reads before it scrolls, and the rounds go on until `first` is among the texts. If
  // it never turns up, this fails after a minute.
  await expect(async () => {
    const texts = await top(page).locator('[data-message] p').allInnerTexts()
    texts.forEach((text) => seen.add(text))
    await page.mouse.wheel(0, -600)
    expect(texts).toContain(first)
  }).toPass({ intervals: [100], timeout: 60_000 })
  return seen
}

test('a new phone gets every conversation, and one that was away for long has no gap', async ({ page, backend }) => {
  test.slow()
  await writeAs(backend, teacher, student, ...numbered(0, 210))
  await openAs(page, backend, student, '/#/pages/message/message')
  const rows = top(page).getByRole('listitem')
  await expect(rows).toHaveCount(6)
  await expect(rows.first()).toContainText('第 209 条')

  // Leaving the app closes its connection but keeps its storage, so the next 210 messages arrive
  // while the phone is away.
  await page.goto('about:blank')
  await writeAs(backend, teacher, student, ...numbered(210, 420))
  await openAs(page, backend, student, '/#/pages/message/message')
  await rows.first().getByText('第 419 条').click()
  await expect(top(page).getByText('第 419 条')).toBeInViewport()
  const texts = await readWholeChat(page, '老师好，第三首练习曲的左手总是慢半拍')
  // Lists the missing messages instead of comparing counts, so a failure names the gap.
  expect(numbered(0, 420).filter((text) => !texts.has(text))).toEqual([])
})

test('a phone keeps an account’s chats while others come and go, and gets them back after its removal', async ({
  page,
  backend,
}) => {
  const other = '100002'
  const accounts = '/#/page_homepage/pages/accountChange/accountChange'
  let delivered = ''
  // Collects what the sockets deliver. The listener is added before the app opens, so that the
  // first connection is heard too.
  page.on('websocket', (socket) => socket.on('framereceived', ({ payload }) => (delivered += String(payload))))
  const addAccount = () => page.getByText('添加/注册账号').click()
  const signIn = async (userCode: string) => {
    await signInByPassword(page, userCode)
    await expectPage(page, /recommend/)
  }
  const expectChats = async (text: string, unread: string) => {
    await page.goto('/#/pages/message/message')
    const rows = top(page).getByRole('listitem')
    // The row must end with the last text and the unread count, as in "第 29 条" followed by 30.
    await expect(rows.first()).toHaveText(new RegExp(`${text}\\s*${unread}$`))
    await expect(rows).toHaveCount(6)
  }

  await writeAs(backend, teacher, student, ...numbered(0, 30))
  await openSignedOut(page)
  await signIn(student)
  await expectChats('第 29 条', '30')
  await page.goto(accounts)
  await addAccount()
  await signIn(other)
  await top(page).getByRole('button', { name: '菜单' }).click()
  await page.getByRole('button', { name: '退出登录' }).click()
  await writeAs(backend, teacher, student, ...numbered(30, 32))
  // Emptied so that it holds just what comes from the next sign-in on.
  delivered = ''
  await signIn(student)
  await expectChats('第 31 条', '32')
  // Messages 30 and 31 were written while the student was signed out and must be delivered.
  // Message 29 was already on the phone, so fetching it again would mean that the stored chats had
  // been lost or ignored.
  expect(delivered).toContain('第 30 条')
  expect(delivered).not.toContain('第 29 条')

  await page.goto(accounts)
  await addAccount()
  // The other account is in use while the student's is deleted from the list, so the removal has
  // to clear the chats of an account that is not the current one.
  await signIn(other)
  await page.goto(accounts)
  await page.getByRole('button', { name: '管理' }).click()
  await page.getByRole('button', { name: `删除账号 ${student}` }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(page.getByText('删除成功')).toBeVisible()
  await addAccount()
  await signIn(student)
  await expectChats('第 31 条', '32')
  await top(page).getByText('第 31 条').click()
  const texts = await readWholeChat(page, '老师好，第三首练习曲的左手总是慢半拍')
  expect(numbered(0, 32).filter((text) => !texts.has(text))).toEqual([])
})

test('older messages come by themselves once the line is back', async ({ page, backend }) => {
  let isDown = false
  const lines: { close: () => Promise<void> }[] = []
  await page.routeWebSocket(/chatHub/, (socket) => {
    // While the line is down, new connections are closed at once, so the app's attempts to
    // reconnect fail as well.
    if (isDown) return void socket.close()
    lines.push(socket)
    socket.connectToServer()
  })
  await writeAs(backend, teacher, student, ...numbered(0, 60))
  await openAs(page, backend, student, `/#/pages/message/chat?targetUser=${teacher}`)
  await expect(top(page).getByText('第 59 条')).toBeInViewport()
  isDown = true
  for (const line of lines) await line.close()
  const messages = top(page).getByRole('region', { name: '聊天记录' })
  await messages.hover()
  await expect(async () => {
    await page.mouse.wheel(0, -3000)
    expect(await messages.evaluate(({ scrollTop }) => scrollTop)).toBe(0)
  }).toPass()
  await expect(top(page).getByLabel('加载更多...').locator('span').first()).toBeVisible()
  const height = () => messages.evaluate(({ scrollHeight }) => scrollHeight)
  // Measured while the line is down. The later growth by more than 500 pixels can then come only
  // from older messages, which must load without another scroll.
  const short = await height()
  isDown = false
  await expect.poll(height, { timeout: 15_000 }).toBeGreaterThan(short + 500)
})

test('a chat opened before its messages are there follows them to the last one, though finding its place moves it up', async ({
  page,
  backend,
}) => {
  await page.addInitScript(() => {
    // Moves the chat up by 100 pixels at its first scroll event. The listener captures, because
    // scroll events of elements don't bubble, and removes itself first, so that its own scrolling
    // does not set it off again.
    const moveUp = ({ target }: Event) => {
      if (!(target instanceof Element) || target.ariaLabel !== '聊天记录') return
      document.removeEventListener('scroll', moveUp, true)
      target.scrollBy(0, -100)
    }
    document.addEventListener('scroll', moveUp, true)
  })
  await writeAs(backend, teacher, student, ...numbered(0, 130))
  await openAs(page, backend, student, `/#/pages/message/chat?targetUser=${teacher}`)
  await expect(top(page).getByText('第 129 条')).toBeVisible()
  await writeAs(backend, teacher, student, ...numbered(130, 150))
  await expect(top(page).getByText('第 149 条')).toBeInViewport({ ratio: 1 })
})

test('who reads upwards keeps the place while older messages and news arrive, and sees at once what they send', async ({
  page,
  backend,
}) => {
  let sendRequest: (() => void) | undefined
  await page.routeWebSocket(/chatHub/, (socket) => {
    const server = socket.connectToServer()
    socket.onMessage((frame) => {
      // Holds back the request for older messages until the test calls `sendRequest`. With a
      // handler set, frames from the page are no longer forwarded by themselves, so the others
      // must be passed on here.
      if (String(frame).includes('GetOlderMessages')) sendRequest = () => server.send(frame)
      else server.send(frame)
    })
  })
  await writeAs(backend, teacher, student, ...numbered(0, 30), picture, picture, picture, ...numbered(30, 50))
  await openAs(page, backend, student, `/#/pages/message/chat?targetUser=${teacher}`)
  await expect(top(page).getByText('第 49 条')).toBeInViewport()
  const messages = top(page).getByRole('region', { name: '聊天记录' })
  const height = () => messages.evaluate(({ scrollHeight }) => scrollHeight)
  // The height on screen at which message 32 stands, in whole pixels. It must stay the same
  // however much is added above or below.
  const place = async () => Math.round((await top(page).getByText('第 32 条').boundingBox({ timeout: 1000 }))!.y)

  await messages.hover()
  await expect(async () => {
    await page.mouse.wheel(0, -600)
    await expect(top(page).getByText('第 30 条')).toBeInViewport({ timeout: 500 })
  }).toPass()
  // The request must be waiting before the place and height are measured, or there would be
  // nothing to release.
  await expect.poll(() => Boolean(sendRequest)).toBe(true)
  const [start, short] = [await place(), await height()]
  sendRequest!()
  await expect.poll(height).toBeGreaterThan(short + 1000)
  expect(await place()).toBe(start)

  const long = await height()
  await writeAs(backend, teacher, student, '带上琴谱')
  await expect.poll(height).toBeGreaterThan(long)
  expect(await place()).toBe(start)

  // Leaves the chat through the message's profile link, so that the next message arrives while
  // another page is on top.
  await clickInView(top(page).locator('[data-message]', { hasText: '第 32 条' }).getByLabel('查看主页'))
  await expectPage(page, 'pages/userDetails/userDetails')
  await writeAs(backend, teacher, student, '收到了吗')
  await page.goBack()
  await expectPage(page, 'pages/message/chat')
  expect(await place()).toBe(start)

  await page.getByPlaceholder('请输入消息...').fill('收到')
  await page.keyboard.press('Enter')
  await expect(top(page).getByText('收到', { exact: true })).toBeInViewport({ ratio: 1 })
})
