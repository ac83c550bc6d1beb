import { operator } from '@/utils/operator'
import agreement from '@contract/account/legal/agreement.txt?raw'
import privacy from '@contract/account/legal/privacy.txt?raw'

interface LegalLine {
  text: string
  isHeading: boolean
}

const HEADING = '## '

/** One line per heading or clause; names in braces are placeholders for the operator's details. */
function linesOf(text: string): LegalLine[] {
  const filled = text.trim().replace(/\{(\w+)\}/g, (_name, key: keyof typeof operator) => operator[key])
  return filled.split('\n').map((line) => ({ text: line.replace(HEADING, ''), isHeading: line.startsWith(HEADING) }))
}

/** The legal texts bundled with the app, by the page's `type`. */
export const legalTexts: Record<string, { title: string; lines: LegalLine[] }> = {
  1: { title: '用户协议', lines: linesOf(`${HEADING}Tolvar艺术用户协议\n${agreement}`) },
  2: { title: '隐私政策', lines: linesOf(privacy) },
  3: { title: '教师服务条款', lines: linesOf(`${HEADING}Tolvar艺术教师服务条款\n${agreement}`) },
}
