import { readFile } from 'node:fs/promises'
import { legal } from '@contract/account'
import { file, implement } from '../../kernel/endpoint'
import { escaped } from '../../kernel/markup'
import { setting } from '../../kernel/settings'

const texts = {
  terms: { title: 'Tolvar艺术用户协议', source: 'agreement.txt' },
  privacy: { title: 'Tolvar艺术隐私政策', source: 'privacy.txt' },
}

const settingOf: Record<string, string> = {
  company: 'VITE_COMPANY',
  address: 'VITE_COMPANY_ADDRESS',
  email: 'VITE_CONTACT_EMAIL',
  phone: 'VITE_SUPPORT_PHONE',
}

/** The same texts that the app carries, as a page that can change without a release. */
async function legalPage({ title, source }: typeof texts.terms) {
  const text = await readFile(new URL(`../../../contract/account/legal/${source}`, import.meta.url), 'utf8')
  const lines = text
    .trim()
    .replace(/\{(\w+)\}/g, (_name, key: string) => setting(settingOf[key]!))
    .split('\n')
  const body = lines.map((line) =>
    line.startsWith('## ') ? `<h2>${escaped(line.slice(3))}</h2>` : `<p>${escaped(line)}</p>`,
  )
  return `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>${title}</title><style>
body { margin: 0; padding: 8px 20px 48px; color: #20242e; font: 15px/28px -apple-system, 'PingFang SC', 'Noto Sans SC', 'Noto Sans CJK SC', system-ui, sans-serif }
h1 { margin: 0 0 12px; font-size: 28px; line-height: 36px } h2 { margin: 24px 0 8px; font-size: 18px; line-height: 26px } p { margin: 8px 0 }
</style><h1>${title}</h1>${body.join('\n')}</html>`
}

export default implement(legal, {
  'GET /pages/terms.html': async ({ fields }) =>
    file('text/html; charset=utf-8', await legalPage(fields.tab === 'terms' ? texts.terms : texts.privacy)),
})
