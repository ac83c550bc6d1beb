import type { Page } from '@playwright/test'

/** A reply as the app gets it; null is a lost connection. */
type Reply = { status: number; text: string } | null

export type Damage = (body: object) => Reply | Promise<Reply>

const isRecord = (value: unknown): value is object =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const mapFields = (record: object, change: (value: unknown) => unknown) =>
  Object.fromEntries(Object.entries(record).map(([name, value]) => [name, change(value)]))

/** Changes every value at any depth, innermost first. */
function mapDeep(value: unknown, change: (value: unknown) => unknown): unknown {
  const inner = (part: unknown) => mapDeep(part, change)
  return change(Array.isArray(value) ? value.map(inner) : isRecord(value) ? mapFields(value, inner) : value)
}

const json = (body: unknown) => ({ status: 200, text: JSON.stringify(body) })
/** A few replies come without the envelope; they are data as a whole. */
const withData = (change: (data: unknown) => unknown) => (body: { code?: number; data?: unknown }) =>
  json(body.code ? { ...body, data: change(body.data) } : change(body))
const everyValue = (change: (value: unknown) => unknown) => withData((data) => mapDeep(data, change))
const everyScalar = (change: (value: unknown) => unknown) =>
  everyValue((value) => (typeof value === 'object' ? value : change(value)))
const everyNumber = (number: number) => everyScalar((value) => (typeof value === 'number' ? number : value))

function nullFields(data: unknown): unknown {
  if (Array.isArray(data)) return data.map(nullFields)
  return isRecord(data) ? mapFields(data, () => null) : null
}

/** Codes, times and addresses stay, so that the page takes its usual branches. */
const isFreeText = (value: unknown) => typeof value === 'string' && !/^[\d\s.:TZ-]*$|\//.test(value)

const MARKUP = `"><img src=x onerror="throw new Error('injected')"><a href="javascript:void 0">x</a>`

export const refusals: Record<string, Damage> = {
  'code 201': () => json({ code: 201, message: '服务繁忙' }),
  'code 500': () => json({ code: 500 }),
  'HTTP 500 that is not JSON': () => ({ status: 500, text: '<html><h1>Internal Server Error</h1></html>' }),
  'a lost connection': () => null,
  'an empty body': () => ({ status: 200, text: '' }),
}

export const wrongShapes: Record<string, Damage> = {
  'null data': withData(() => null),
  'null fields': withData(nullFields),
  'a list for a record': withData((data) => (Array.isArray(data) ? {} : [])),
}

export const oddContents: Record<string, Damage> = {
  'empty lists': everyValue((value) => (Array.isArray(value) ? [] : value)),
  'an empty record': withData((data) => (Array.isArray(data) ? [{}] : {})),
  'missing fields': everyScalar(() => undefined),
  'null entries': everyValue((value) => (Array.isArray(value) ? [null, ...value] : value)),
  'wrong types': everyScalar((value) => (typeof value === 'string' ? 7 : 'seven')),
  'long texts with markup': everyScalar((value) => (isFreeText(value) ? `${value}${'W'.repeat(300)}${MARKUP}` : value)),
  'script addresses': everyScalar((value) => (typeof value === 'string' ? 'javascript:void 0' : value)),
  'negative numbers': everyNumber(-7),
  'huge numbers': everyNumber(1e15),
}

/** Runs in the page. Unlike `page.route`, this leaves the browser's cache on, which makes a load several times faster. */
function wrapFetch() {
  const { fetch, passReply } = window as unknown as typeof window & {
    passReply: (path: string, text: string) => Promise<Reply | undefined>
  }
  window.fetch = async (...request) => {
    const response = await fetch(...request)
    if (!response.headers.get('content-type')?.includes('json')) return response
    const reply = await passReply(new URL(response.url).pathname, await response.clone().text())
    if (reply === null) throw new TypeError('Failed to fetch')
    return reply ? new Response(reply.text, { status: reply.status }) : response
  }
}

/** From the next page load on, notes the paths of the successful replies, and passes those through `damage`. */
export async function interceptReplies(page: Page) {
  const replies: { paths: string[]; damage?: Damage } = { paths: [] }
  await page.exposeFunction('passReply', (path: string, text: string) => {
    const body = JSON.parse(text)
    if ((body.code ?? 200) !== 200 || /negotiate|updateVersionTips/.test(path)) return undefined
    replies.paths.push(path)
    return replies.damage?.(body)
  })
  await page.addInitScript(wrapFetch)
  return replies
}
