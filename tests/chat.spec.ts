import { HubConnectionBuilder, LogLevel } from '@microsoft/signalr'
import { expect, expectPage, openAs, startSession, test, top, type Backend } from './app'

const student = '100101'
const teacher = '101001'

async function writeAs(backend: Backend, userCode: string, toUserCode: string, content: string) {
  const { token } = await startSession(backend, userCode)
  const phone = new HubConnectionBuilder()
    .withUrl(`${backend.url}/chatHub?userCode=${userCode}&token=${token}`)
    .configureLogging(LogLevel.None)
    .build()
  await phone.start()
  await phone.invoke('SendMessage', toUserCode, JSON.stringify({ content, messageType: 'text' }))
  await phone.stop()
}

test('chat messages update the badge, whether the app was open or not, and are cleared on sign-out', async ({
  page,
  backend,
}) => {
  await page.clock.install()
  await backend.set(student, { unreadNotices: {} })
  await writeAs(backend, teacher, student, '明天九点上课')
  await openAs(page, backend, student)
  const messages = top(page).getByRole('button', { name: '消息' })
  await expect(messages).toHaveText(/1/)
  await writeAs(backend, teacher, student, '带上琴谱')
  await expect(messages).toHaveText(/2/)
  const stored = () => page.evaluate((key) => localStorage.getItem(key), `chat_messages_${student}`)
  await expect.poll(async () => Object.keys(JSON.parse((await stored()) ?? '{}'))).toEqual([teacher])

  await backend.post('/test/revoke', { userCode: student })
  await page.clock.fastForward(5000)
  await expectPage(page, 'pages/login/login')
  await writeAs(backend, teacher, student, '收到了吗')
  expect(await stored()).toBeNull()
})

test('a second window signs out with the first and leaves no chats behind', async ({ page, backend }) => {
  await openAs(page, backend, student)
  const second = await page.context().newPage()
  await second.goto('/')
  await expectPage(second, 'pages/recommend/recommend')
  await top(page).getByRole('button', { name: '菜单' }).click()
  await page.getByRole('button', { name: '退出登录' }).click()
  await expectPage(second, 'pages/login/login')
  await writeAs(backend, teacher, student, '收到了吗')
  expect(await second.evaluate(() => Object.keys(localStorage).filter((key) => key.startsWith('chat')))).toEqual([])
})
