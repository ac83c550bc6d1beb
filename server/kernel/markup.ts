const escapes: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }

/** Text for a place where markup is read. */
export const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => escapes[sign]!)

/** A web page of plain text, one paragraph a line; a line that begins with "## " is a heading. */
export function textPage(title: string, text: string) {
  const lines = text.trim().split('\n')
  const body = lines.map((line) =>
    line.startsWith('## ') ? `<h2>${escaped(line.slice(3))}</h2>` : `<p>${escaped(line)}</p>`,
  )
  return `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${title}</title><style>
body { margin: 0; padding: 8px 20px 48px; color: #20242e; font: 15px/28px -apple-system, 'PingFang SC', 'Noto Sans SC', 'Noto Sans CJK SC', system-ui, sans-serif }
h1 { margin: 0 0 12px; font-size: 28px; line-height: 36px } h2 { margin: 24px 0 8px; font-size: 18px; line-height: 26px } p { margin: 8px 0 }
</style><h1>${title}</h1>${body.join('\n')}</html>`
}
