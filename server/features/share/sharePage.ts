/*
 * Builds small HTML pages that need no script: one card in the middle, with its styles inline.
 * `sharePage` fills the card with a title and a button whose address carries the deep link, and
 * `cardPage` wraps any such card into a whole document.
 */
import { file } from '../../kernel/endpoint'
import { escaped } from '../../kernel/markup'

/** A page of one card. `content` and `head` are markup. */
export const cardPage = (title: string, content: string, head = '') =>
  file(
    'text/html; charset=utf-8',
    `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">${head}
<title>${escaped(title)} · Tolvar艺术</title><link rel="icon" href="/icons/maskable.png"><style>
body { margin: 0; min-height: 100vh; display: grid; place-items: center; background: #f6f7fa; color: #20242e; font: 16px/24px -apple-system, 'PingFang SC', 'Noto Sans SC', 'Noto Sans CJK SC', system-ui, sans-serif }
main { box-sizing: border-box; width: min(360px, 100vw - 40px); padding: 40px 24px 24px; border-radius: 20px; background: #fff; text-align: center }
img { border-radius: 18px } h1 { margin: 20px 0 8px; font-size: 22px; line-height: 30px; overflow-wrap: anywhere } p { margin: 0 0 32px; color: #676d7d; font-size: 14px }
a { display: block; border-radius: 16px; background: #c92d3c; color: #fff; font-weight: 600; line-height: 48px; text-decoration: none }
</style><main>${content}</main></html>`,
  )

/** Anybody may open it, so it tells nothing beyond what its address says. */
export function sharePage(title: string, deepLink: { type: number } & Record<string, string | number>) {
  // The deep link travels as JSON in one parameter: `{ type: 9 }` becomes
  // `/?launch=%7B%22type%22%3A9%7D`.
  const address = `/?${new URLSearchParams({ launch: JSON.stringify(deepLink) })}`
  // The title is passed on as plain text, because `cardPage` escapes it for `<title>` itself, but
  // it must be escaped here for the heading, as `content` is taken as markup. It can hold a
  // topic's title from the link.
  return cardPage(
    title,
    `<img src="/icons/maskable.png" width="72" height="72" alt=""><h1>${escaped(title)}</h1>
<p>备战艺考，学习音乐，就在Tolvar艺术</p><a href="${escaped(address)}">打开Tolvar艺术</a>`,
  )
}
