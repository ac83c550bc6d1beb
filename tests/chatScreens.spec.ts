/*
 * Checks the chat screens from the message tab to the single bubble, with one phone or with two
 * that talk to each other. Failures are staged at three points: `backend.fault` answers for
 * uploads and other requests, `interceptHub` refuses messages on an open connection, and
 * `routeWebSocket` or a fault on `/chatHub` keeps the connection from coming about. These have to
 * be in place before the step they should affect. The tests then follow a message through sending,
 * failing and resending, often across a reload to see what was stored.
 */
import type { Browser, Page } from '@playwright/test'
import { expect, expectPage, openAs, test, top, topButton, type Backend } from './app'
import { storeLongChat } from './longChat'

const student = '100101'
const teacher = '101001'
const messageTab = '/#/pages/message/message'
const chatWith = (userCode: string) => `/#/pages/message/chat?targetUser=${userCode}`

const picture = {
  name: 'score.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  ),
}

const bubbles = (page: Page) => top(page).locator('[data-message]')
const row = (page: Page, name: string) => top(page).getByRole('listitem').filter({ hasText: name })
const resendButton = (page: Page) => topButton(page, '发送失败，重新发送')

/**
 * Opens the message tab in a browser context of its own, whose storage is separate, so that two
 * accounts can be signed in side by side. The caller closes the context.
 */
async function openSecondPhone(browser: Browser, backend: Backend, userCode: string) {
  const page = await (await browser.newContext()).newPage()
  await backend.set(userCode, { unreadNotices: {} })
  await openAs(page, backend, userCode, messageTab)
  return page
}

async function write(page: Page, text: string) {
  await page.getByPlaceholder('请输入消息...').fill(text)
  await topButton(page, '发送').click()
}

async function attach(page: Page, label: string) {
  await topButton(page, '更多').click()
  await topButton(page, label).click()
}

/** Lets the hub refuse `SendMessage` while `refuses` is set. */
async function interceptHub(page: Page) {
  // Refuses from the start. The test sets `refuses` to false to let messages through and reads
  // `refusals` to see how often the page has tried.
  const hub = { refuses: true, refusals: 0 }
  await page.routeWebSocket(/chatHub/, (socket) => {
    const server = socket.connectToServer()
    socket.onMessage((frame) => {
      // SignalR ends each JSON message with the character U+001E, which must be cut off before
      // parsing.
      const { target, invocationId } = JSON.parse(String(frame).slice(0, -1))
      // Handshake and pings have another target or none, and must pass for the connection to live.
      if (target !== 'SendMessage' || !hub.refuses) return server.send(frame)
      hub.refusals += 1
      // Type 3 is a completion. With the caller's `invocationId` and an `error`, it makes the
      // page's call fail although the real hub never saw the message.
      socket.send(`${JSON.stringify({ type: 3, invocationId, error: '服务器内部错误' })}\u001E`)
    })
  })
  return hub
}

test('a text raises the badge, is read, and is there once after a reload', async ({ page, browser, backend }) => {
  const other = await openSecondPhone(browser, backend, teacher)
  const tab = top(other).getByRole('navigation').getByRole('button', { name: '消息' })
  await expect(row(other, '晓棠')).toContainText('早点休息')
  await expect(tab).toHaveText('消息')

  await openAs(page, backend, student, chatWith(teacher))
  await expect(top(page).getByRole('heading')).toHaveText('与林老师私聊')
  // The spaces around the text must be gone on arrival. `toHaveText` ignores them, which is why
  // the end of the test compares `textContent`.
  await write(page, ' 你好 ')
  await expect(tab).toHaveText(/1/)
  await expect(row(other, '晓棠')).toContainText(/你好\s*1$/)

  await row(other, '晓棠').getByText('你好').click()
  await expect(bubbles(other).last()).toHaveText('你好')
  await topButton(other, '返回').click()
  await expect(tab).toHaveText('消息')

  await Promise.all([page.reload(), other.reload()])
  await expect(tab).toHaveText('消息')
  await row(other, '晓棠').getByText('你好').click()
  for (const phone of [page, other]) {
    // The same count on both phones after the reload shows that the message was neither lost nor
    // stored twice, which would make 8.
    await expect(bubbles(phone)).toHaveCount(7)
    expect(await bubbles(phone).last().locator('p').textContent()).toBe('你好')
  }
  await other.context().close()
})

test('a picture whose upload is refused fails, and resending delivers it', async ({ page, browser, backend }) => {
  const other = await openSecondPhone(browser, backend, teacher)
  await openAs(page, backend, student, chatWith(teacher))
  await backend.fault('/UploadFile', { status: 500 })
  // The wait for the file chooser starts before the taps that open it, or the event could be
  // missed.
  const chooser = page.waitForEvent('filechooser')
  await attach(page, '图片')
  await page.getByRole('button', { name: '继续' }).click()
  for (const name of ['相机', '相册']) {
    await page.getByText(`使用您的${name}吗`).waitFor()
    await page.getByRole('button', { name: '允许' }).click()
  }
  await (await chooser).setFiles(picture)
  await expect(page.getByText('图片上传失败，请重试')).toBeVisible()
  // The partner's row still shows the old text, so nothing was sent for the failed upload.
  await expect(row(other, '晓棠')).toContainText('早点休息')

  // The delay keeps the upload running long enough for its percentage to be seen.
  await backend.fault('/UploadFile', { delay: 1500 })
  await resendButton(page).click()
  await expect(page.getByText(/上传中 \d+%/)).toBeVisible()
  await row(other, '晓棠').getByText('[图片]').click()
  // The test picture is one pixel wide; a picture that failed to load would report 0.
  await expect(topButton(other, '查看图片').locator('img')).toHaveJSProperty('naturalWidth', 1)
  // Resending must reuse the failed bubble rather than add a second one.
  await expect(topButton(page, '查看图片')).toHaveCount(1)
  await expect(bubbles(page).last()).toHaveText('')
  await topButton(other, '查看图片').click()
  await other.getByRole('dialog', { name: '图片预览' }).getByRole('button', { name: '关闭' }).click()
  await expect(other.getByRole('dialog')).toHaveCount(0)
  await other.context().close()
})

test('a picture whose upload ended with the app is sent by its icon; one whose file is gone can be removed', async ({
  page,
  backend,
}) => {
  await openAs(page, backend, student, chatWith('101003'))
  const uploads = async () => (await backend.requests('/UploadFile')).length
  // The first round ends with a resent picture; the second leaves its failed one for the steps
  // after the loop.
  for (let count = 1; count <= 2; count += 1) {
    const former = await uploads()
    // Ten minutes outlast the test, so the reload is sure to interrupt the upload.
    await backend.fault('/UploadFile', { delay: 600_000 })
    const chooser = page.waitForEvent('filechooser')
    await attach(page, '图片')
    for (const name of ['继续', '允许', '允许']) await page.getByRole('button', { name }).first().click()
    await (await chooser).setFiles(picture)
    await expect(page.getByText(/上传/)).toBeVisible()
    // Reloading before the request has reached the back end would test a different case.
    await expect.poll(uploads).toBe(former + 1)
    await page.reload()
    await expect(resendButton(page)).toHaveCount(1)

    const shown = topButton(page, '查看图片').last().locator('img')
    await expect(shown).toHaveJSProperty('naturalWidth', 1)
    if (count === 1) {
      await resendButton(page).click()
      await expect(resendButton(page)).toHaveCount(0)
      await expect(shown).toHaveAttribute('src', /uploads/)
    }
  }

  // Deletes the folder of files that the browser keeps for the app, so the second picture can no
  // longer be uploaded and the resend button has to offer its removal.
  await page.evaluate(async () =>
    (await navigator.storage.getDirectory()).removeEntry('recordings', { recursive: true }),
  )
  await page.reload()
  await resendButton(page).click()
  await page.getByRole('button', { name: '删除消息' }).click()
  // The picture sent in the first round is the one that stays.
  await expect(bubbles(page)).toHaveCount(1)
  await page.reload()
  await expect(bubbles(page)).toHaveCount(1)
})

test('a double tap on the send button sends once and opens no panel', async ({ page, backend }) => {
  await openAs(page, backend, student, chatWith('101003'))
  await page.getByPlaceholder('请输入消息...').fill('你好')
  await topButton(page, '发送').dblclick()
  // An array demands exactly one bubble, so a second message from the double tap would fail here.
  await expect(bubbles(page)).toHaveText(['你好'])
  await expect(topButton(page, '更多')).toHaveAttribute('aria-expanded', 'false')
  await topButton(page, '更多').click()
  await expect(topButton(page, '名片')).toBeVisible()
})

test("the message tab asks for each partner's profile once a day", async ({ page, backend }) => {
  const path = '/userSocialInfoController/getOtherUserSocialInfoTwo'
  const asked = async () =>
    (await backend.requests<{ otherUserCode: string }>(path)).map(({ body }) => body.otherUserCode)
  await openAs(page, backend, student, messageTab)
  await expect(row(page, '林老师')).toBeVisible()
  await expect.poll(async () => (await asked()).length).toBe(6)
  // Six requests with six different codes: no partner was asked for twice.
  expect(new Set(await asked()).size).toBe(6)
  await page.reload()
  await expect(row(page, '林老师')).toBeVisible()
  // That no request follows can't be polled for, so the page gets two seconds in which to make
  // one.
  await page.waitForTimeout(2000)
  expect(await asked()).toHaveLength(6)
})

test('what the hub refuses ends as failed, and a text or card can be resent', async ({ page, backend }) => {
  await page.clock.install()
  const hub = await interceptHub(page)
  await openAs(page, backend, student, chatWith('101003'))
  await write(page, '明天几点考试？')
  await attach(page, '名片')
  await page.getByRole('dialog').getByRole('button').nth(1).click()
  // Each round skips three seconds of the page's clock, so the waits between its attempts need not
  // be sat through.
  await expect(async () => {
    await page.clock.fastForward(3000)
    await expect(bubbles(page).filter({ hasText: /发送中|发送失败/ })).toHaveCount(2, { timeout: 500 })
    await expect(resendButton(page)).toHaveCount(2, { timeout: 500 })
  }).toPass()
  // Eight refusals for a text and a card come to four attempts apiece.
  expect(hub.refusals).toBe(8)

  hub.refuses = false
  await page.reload()
  await resendButton(page).first().click()
  await expect(resendButton(page)).toHaveCount(1)
  await resendButton(page).click()
  // The lookahead rejects a card that still shows "发送中" or "发送失败", as both contain "发送".
  await expect(bubbles(page)).toHaveText(['明天几点考试？', /^(?!.*发送).*推荐信息内容自定义$/])
})

test('without the hub a long stored chat is listed, opens at its end and is drawn as a window', async ({
  page,
  backend,
}) => {
  // The fault is repeated so often that reconnecting fails as well, which leaves the stored
  // messages as the only source.
  await backend.fault('/chatHub', { status: 503, times: 100 })
  await storeLongChat(page, student, teacher, 2000)
  await openAs(page, backend, student, messageTab)
  await topButton(page, '查看全部').click()
  await expectPage(page, 'pages/message/all-chats')
  await row(page, '林老师').getByText('第 1999 条').click()
  const last = bubbles(page).getByText('第 1999 条')
  await expect(last).toBeInViewport({ ratio: 1 })
  // The chat holds 2000 messages, numbered 0 to 1999, but just a small part of them may be in the
  // document.
  expect(await bubbles(page).count()).toBeLessThan(60)

  await topButton(page, '表情').click()
  await expect(last).toBeInViewport({ ratio: 1 })
  await topButton(page, '😀').click()
  await topButton(page, '发送').click()
  // Without a hub the new message can't be delivered, yet it must show at once as being sent.
  await expect(bubbles(page).last()).toHaveText(/发送中\.\.\.\s*😀/)
  await expect(bubbles(page).last()).toBeInViewport({ ratio: 0.99 })
})

test('a phone that has never reached the hub does not claim that there are no messages', async ({ page, backend }) => {
  let isDown = true
  await page.routeWebSocket(/chatHub/, (socket) => {
    if (isDown) return void socket.close()
    socket.connectToServer()
  })
  await openAs(page, backend, student, messageTab)
  const retry = topButton(page, '重试')
  await expect(retry).toBeVisible()
  // Checked after the retry button is visible; before that, the text could be absent simply
  // because nothing was drawn yet.
  await expect(page.getByText('暂时没有任何消息哦')).toHaveCount(0)
  isDown = false
  await retry.click()
  await expect(top(page).getByRole('listitem')).toHaveCount(6)
})

test('the notice entries open their lists, and one tap marks them read', async ({ page, backend }) => {
  await backend.set(student, { unreadNotices: { likeMsgCount: 3, userMsgCount: 2 } })
  await openAs(page, backend, student, messageTab)
  const likes = top(page).getByRole('button', { name: '赞及收藏' })
  await expect(likes).toHaveText(/\d/)
  // The refusal is in the body's `code`, so the app must look there and not just at the HTTP
  // status.
  await backend.fault('/user/UpdateFollowIsRead', { body: { code: 202 } })
  await topButton(page, '一键已读').click()
  await expect(page.getByText('操作失败，请重试')).toBeVisible()
  await topButton(page, '一键已读').click()
  // The bare label means that the count is gone.
  await expect(top(page).getByRole('button', { name: '粉丝' })).toHaveText('粉丝')
  await likes.click()
  await expect(page).toHaveURL(/pages\/message\/likes$/)
})
