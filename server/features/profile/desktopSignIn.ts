/*
 * Shows a computer a QR code and tracks what a phone does with it. Opening the page without a uuid
 * creates a request; the page then reloads itself with that uuid, while the phone's reports mark
 * the same request as scanned and then confirmed. Requests live only in this process's memory, so
 * a restart forgets them.
 */
import { randomUUID } from 'node:crypto'
import { renderSVG } from 'uqr'
import contract from '@contract/profile/desktopSignIn'
import { LOGIN_CODE } from '@contract/profile/loginCode'
import type { Account } from '../../kernel/accounts'
import { MINUTE, now, SECOND } from '../../kernel/clock'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { defineLimit, spendLimits } from '../../kernel/limits'
import { escaped } from '../../kernel/markup'
import { onReset } from '../../kernel/reset'
import { cardPage } from '../share/sharePage'

const LIFETIME = 5 * MINUTE
const MAX_REQUESTS = 5000
const REFRESH_SECONDS = 2
const TITLE = '扫码登录'

interface SignInRequest {
  uuid: string
  createdAt: number
  scannedBy?: Account
  isConfirmed?: boolean
}

/** Oldest first. */
const requests = new Map<string, SignInRequest>()
onReset(() => requests.clear())
/** Room for a school's computers; even so, one address can't push out the requests of others. */
const perAddress = defineLimit(600, MINUTE)

/**
 * The end is exclusive: a request is already expired at exactly createdAt plus LIFETIME.
 */
const isExpired = ({ createdAt }: SignInRequest) => now() >= createdAt + LIFETIME

function createRequest() {
  // A Map keeps insertion order, so its first key is the oldest request. Expired ones also stay
  // until they are pushed out here, which keeps the size at 5000 or less.
  if (requests.size >= MAX_REQUESTS) requests.delete(requests.keys().next().value!)
  const request = { uuid: randomUUID(), createdAt: now() }
  requests.set(request.uuid, request)
  return request
}

function codeOf({ uuid, createdAt }: SignInRequest) {
  const { prefix, app, version } = LOGIN_CODE
  const times = { timestamp: `${createdAt}`, expireTime: `${createdAt + LIFETIME}`, expiresIn: `${LIFETIME / SECOND}` }
  return `${prefix}${new URLSearchParams({ uuid, ...times, app, version })}`
}

/**
 * Only the note is escaped, so a heading must be fixed text and a nickname belongs in the note.
 */
const outcomePage = (heading: string, note: string) =>
  cardPage(TITLE, `<h1>${heading}</h1><p>${escaped(note)}</p><a href="/desktopLogin">生成新的二维码</a>`)

/** No script may run in it, so it reloads itself while it waits. */
function pageOf(request?: SignInRequest) {
  const name = request?.scannedBy?.nickname
  // This comes before the expiry check, so a confirmed page still reports success after five
  // minutes. Outcome pages carry no refresh, which ends the reloading.
  if (request?.isConfirmed) return outcomePage('登录成功', `${name} 已在手机上确认登录`)
  if (!request || isExpired(request)) return outcomePage('二维码已过期', '请生成新的二维码后再扫描')
  const code = codeOf(request)
  const [heading, note] = name
    ? ['已扫码', `请 ${name} 在手机上确认登录`]
    : ['等待扫码', '打开Tolvar艺术：我的 › 更多 › 扫一扫']
  return cardPage(
    TITLE,
    `<div role="img" aria-label="登录二维码" data-code="${escaped(code)}">${renderSVG(code, { border: 3 })}</div>
<h1>${heading}</h1><p>${escaped(note)}</p>`,
    `<meta http-equiv="refresh" content="${REFRESH_SECONDS}; url=/desktopLogin?uuid=${request.uuid}">`,
  )
}

export default implement(contract, {
  'GET /desktopLogin': ({ fields: { uuid }, request, reply }) => {
    reply.header('cache-control', 'no-store')
    // Only new codes use up the limit; the reloads every two seconds carry a uuid and are free.
    if (!uuid) spendLimits([perAddress(request.ip)])
    // An unknown uuid yields undefined, which pageOf shows as an expired code.
    return pageOf(uuid ? requests.get(uuid) : createRequest())
  },
  'POST /user/updateLoginUdid': ({ fields: { uuid, status }, user }) => {
    const request = requests.get(uuid)
    if (!request || isExpired(request)) refuse('二维码已过期', 202)
    // False as long as nobody has scanned, so a confirmation without a scan falls through to the
    // last refusal.
    const isOwnScan = request.scannedBy?.userCode === user.userCode
    if (request.isConfirmed && !isOwnScan) refuse('二维码已被使用', 202)
    // Until the confirmation, a later scan by someone else replaces the earlier one, and the first
    // user must scan again.
    if (status === '1') request.scannedBy = user
    else if (isOwnScan) request.isConfirmed = true
    else refuse('请先扫描二维码', 202)
    return ok()
  },
})
