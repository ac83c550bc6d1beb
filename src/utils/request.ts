import { origin } from '@/shell/device'
import { hideLoading, showLoading, showToast } from '@/shell/feedback'
import { request, type Headers, type NetworkReply, type RequestOptions } from '@/shell/network'
import { relaunch } from '@/shell/pageStack'
import { isGuest, loginOutStorage, renewToken, sessionNumber, sessionToken } from './session'

export interface ResponseEnvelope<Data = unknown> {
  code: number
  message?: string
  msg?: string
  data: Data
  token?: string
}

/** Undefined when the session ended during the request, or when the endpoint is closed to guests. */
export type Reply<Data> = Promise<ResponseEnvelope<Data> | undefined>

interface SendOptions extends RequestOptions {
  loadingText?: string
  /** Suppresses the error toast, for background requests such as polls. */
  isQuiet?: boolean
}

export type Fields = Record<string, string | number | boolean | undefined | null>

export const $baseURL = (import.meta.env.VITE_API_BASE ?? origin).replace(/\/$/, '')
export const $imagURL = `${$baseURL}/`

const REQUEST_TIMEOUT = 30_000

const pathsWithoutSession = [
  '/user/wxLogin',
  '/user/loginPwd',
  '/user/phoneRegister',
  '/user/sendPhoneCode',
  '/user/wxAppLogin',
]

/** What a guest may do: buttons by name, requests by path. */
export const touristPermissions = {
  btnAuthority: ['noTopic', 'goAnswer', 'goOrderAnswer', 'touristLogin'],
  requestAuthority: [
    '/questionInfoController/GetNoDoQuestionInfo',
    '/questionBankController/ListQuestionBank',
    '/questionInfoController/GetNoDoQuestionSort',
    '/user/touristLogin',
    '/questionInfoController/GetMyQuestionInfo',
    '/questionBankController/GetArtKnowledgePoint',
    '/questionBankController/GetArtQuestionSystemInfo',
    '/questionBankController/GetArtQuestionSystem',
    '/user/loginPwd',
    '/user/sendPhoneCode',
  ],
}

const failureTexts: Record<number, string> = {
  301: '未授权，请登录',
  401: '鉴权错误',
  403: 'token错误',
  405: '越权访问',
  500: '服务器内部错误',
  [-1]: '网络连接异常，请检查网络设置',
  [-1005]: '网络连接已中断，请检查网络后重试',
}

const networkTexts = [
  ['timeout', '请求超时，请重试'],
  ['fail abort', '网络连接已断开，请检查网络设置'],
  ['(-1005)', '网络连接已中断，请检查网络后重试'],
] as const

let inBackground = false
let toastTimer: ReturnType<typeof setTimeout> | undefined

export const setAppBackground = (background: boolean) => {
  inBackground = background
}

interface Failure {
  code?: number
  message?: string
  errMsg?: string
}

function failureText({ code, message, errMsg = '' }: Failure) {
  return (
    message ||
    networkTexts.find(([fragment]) => errMsg.includes(fragment))?.[1] ||
    failureTexts[Number(code)] ||
    '请求失败'
  )
}

/** Debounced: failures within a second show one toast, for the last of them. */
export function showRequestError(failure: unknown) {
  console.error('Request Error:', failure)
  hideLoading()
  if (inBackground) return
  clearTimeout(toastTimer)
  toastTimer = setTimeout(() => showToast(failureText((failure ?? {}) as Failure), { duration: 3000 }), 1000)
}

export function getRequestHeaders(path: string): Headers {
  if (pathsWithoutSession.includes(path)) return {}
  return {
    Authorization: sessionToken(),
    'Access-Control-Allow-Origin': '*',
    'Access-Control-Allow-Credentials': true,
  }
}

/** Response codes with side effects; any other body goes to the caller unchanged. */
const replyRules: Record<number, (body: ResponseEnvelope) => ResponseEnvelope | undefined> = {
  200: (body) => {
    if (body.token) renewToken(body.token)
    return body
  },
  201: (body) => {
    throw Object.assign(new Error(body.message), body)
  },
  401: () => {
    loginOutStorage()
    void relaunch('pages/login/login')
    return undefined
  },
}

function unwrapReply({ statusCode, data }: NetworkReply) {
  const body = (data || {}) as ResponseEnvelope
  const code = statusCode === 401 ? 401 : Number(body.code)
  return code in replyRules ? replyRules[code]!(body) : body
}

/** Sends a request, handles its response code and reports failures. Responses from a previous session are dropped. */
export async function runRequest<Data>(send: () => Promise<NetworkReply>, isQuiet = false) {
  const session = sessionNumber()
  const isStale = () => session !== sessionNumber()
  try {
    const reply = await send()
    return isStale() ? undefined : (unwrapReply(reply) as ResponseEnvelope<Data> | undefined)
  } catch (failure) {
    if (isStale()) return undefined
    if (!isQuiet) showRequestError(failure)
    throw failure
  }
}

/** Shows the loading overlay during `run`, unless `text` is undefined. */
export async function withLoading<T>(text: string | undefined, run: () => Promise<T>) {
  if (text === undefined) return run()
  showLoading(text)
  try {
    return await run()
  } finally {
    hideLoading()
  }
}

export function sendRequest<Data>(
  { loadingText = 'Loading...', isQuiet, ...options }: SendOptions,
  loading = false,
): Reply<Data> {
  const send = () =>
    request({
      ...options,
      url: `${$baseURL}${options.url}`,
      header: { ...getRequestHeaders(options.url), ...options.header },
      timeout: options.timeout || REQUEST_TIMEOUT,
    })
  return withLoading(loading ? loadingText : undefined, () => runRequest<Data>(send, isQuiet))
}

export const $post = <Data>(url: string, data?: unknown) => sendRequest<Data>({ url, data, method: 'POST' })

export const $get = <Data>(url: string, data?: Fields) => sendRequest<Data>({ url, data })

/** Like `sendRequest`, but POST by default, and limited to the allowed paths for guests. */
export async function $cheeseApi<Data>(options: SendOptions, loading = false): Reply<Data> {
  const [path = ''] = options.url.split('?')
  if (isGuest() && !touristPermissions.requestAuthority.includes(path)) return undefined
  return sendRequest<Data>({ method: 'POST', ...options }, loading)
}

/** Unwraps `data` and throws on any code but 200. Undefined when the session has ended. */
export async function dataOf<Data>(sent: Reply<Data>) {
  const reply = await sent
  if (reply && reply.code !== 200) throw new Error(reply.message || '加载失败')
  return reply?.data
}

const encodeFields = (fields: Fields) =>
  Object.entries(fields)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
    .join('&')

/** POST with the fields in the query. */
export const $submitForm = <Data>(url: string, fields: Fields) =>
  sendRequest<Data>({
    url: `${url}?${encodeFields(fields)}`,
    method: 'POST',
    header: { 'Content-Type': 'application/x-www-form-urlencoded' },
  })
