/*
 * Fills the browser's storage with a made-up conversation for tests that need a long history.
 */
import type { Page } from '@playwright/test'

/** Stores a conversation of `length` texts, "第 0 条" and so on, before the app's first start. */
export const storeLongChat = (page: Page, userCode: string, partner: string, length: number) =>
  page.addInitScript(
    ({ userCode, partner, length }) => {
      const key = `chat_messages_${userCode}`
      // Init scripts run at each page load, so messages stored since then must not be overwritten.
      if (localStorage.getItem(key)) return
      // Texts lie ten minutes apart, oldest first: of 100, number 99 is ten minutes old.
      const messages = Array.from({ length }, (_, number) => ({
        messageId: `stored-${number}`,
        fromUserCode: number % 2 ? userCode : partner,
        toUserCode: number % 2 ? partner : userCode,
        messageType: 'text',
        content: `第 ${number} 条${number % 7 ? '' : '，这一条比较长，在气泡里要占上好几行才能够写得下'}`,
        timestamp: new Date(Date.now() - (length - number) * 600_000).toISOString(),
        status: number % 2 ? 'sent' : 'read',
      }))
      localStorage.setItem(key, JSON.stringify({ [partner]: messages }))
    },
    { userCode, partner, length },
  )
