/*
 * Serves the terms and the privacy policy as a web page. A request picks the text by its tab,
 * where any value but "terms" gives the privacy policy, and the operator's details are filled in
 * from settings.
 */
import { readFile } from 'node:fs/promises'
import { legal } from '@contract/account'
import { file, implement } from '../../kernel/endpoint'
import { textPage } from '../../kernel/markup'
import { setting } from '../../kernel/settings'

const texts = {
  terms: { title: 'Tolvar艺术用户协议', source: 'agreement.txt' },
  privacy: { title: 'Tolvar艺术隐私政策', source: 'privacy.txt' },
}

/**
 * A text containing {company} gets the value of VITE_COMPANY. A new placeholder needs an entry
 * here, or its lookup passes undefined to setting.
 */
const settingOf: Record<string, string> = {
  company: 'VITE_COMPANY',
  address: 'VITE_COMPANY_ADDRESS',
  email: 'VITE_CONTACT_EMAIL',
  phone: 'VITE_SUPPORT_PHONE',
}

/** The same texts that the app carries, as a page that can change without a release. */
async function legalPage({ title, source }: typeof texts.terms) {
  // Read again for each request, so an edited text shows without a restart.
  const text = await readFile(new URL(`../../../contract/account/legal/${source}`, import.meta.url), 'utf8')
  return textPage(
    title,
    text.replace(/\{(\w+)\}/g, (_name, key: string) => setting(settingOf[key]!)),
  )
}

export default implement(legal, {
  'GET /pages/terms.html': async ({ fields }) =>
    file('text/html; charset=utf-8', await legalPage(fields.tab === 'terms' ? texts.terms : texts.privacy)),
})
