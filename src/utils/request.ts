import { apiBase } from '@/shell/device'
import { hideLoading, showLoading, showToastLater } from '@/shell/feedback'
import { request, type Headers, type NetworkReply, type RequestOptions } from '@/shell/network'
import { relaunch } from '@/shell/pageStack'
import { buildQueryString } from '@/shell/queryText'
import type { FieldsOf, IsOnce, Method, PathOf, ReplyOf } from '@contract/api'
import type { Envelope } from '@contract/endpoint'
import type { Attempt } from './attempt'
import { errorText } from './errorText'
import {
  hasSession,
  isGuest,
  loginOutStorage,
  renewToken,
  sessionNumber,
  sessionToken,
  suspendSession,
} from './session'
import { endLostSession } from './sessionEnd'

export type ResponseEnvelope<Data = unknown> = Envelope<Data>

/** Undefined when the session ended during the request, or when the endpoint is closed to guests. */
export type Reply<Data> = Promise<ResponseEnvelope<Data> | undefined>

/** The reply of an endpoint, such as `ReplyTo<'POST /user/loginPwd'>`. */
export type ReplyTo<Name> = Promise<ReplyOf<Name> | undefined>

type Input<Name> = { data: FieldsOf<Name> } | { query: FieldsOf<Name> } | { params: FieldsOf<Name> }

/** Where an endpoint's fields go: all in one place, or split over body, query and path. */
type Placed<Name, Some = Partial<FieldsOf<Name>>> = { data?: Some; query?: Some; params?: Some } & (
  | Input<Name>
  | { data: Some; query: Some }
  | { params: Some; data: Some }
  | { params: Some; query: Some }
  | (object extends FieldsOf<Name> ? object : never)
)

/** An endpoint that is declared `once` asks which attempt it belongs to. */
export type AttemptOf<Name> = IsOnce<Name> extends true ? { attempt: Attempt } : { attempt?: undefined }

type Request<Verb extends Method, Path> = Transport & { url: Path; method?: Verb } & NoInfer<
    Placed<`${Verb} ${Path & string}`> & AttemptOf<`${Verb} ${Path & string}`>
  >

type Arguments<Name> =
  IsOnce<Name> extends true
    ? [fields: FieldsOf<Name>, attempt: Attempt]
    : object extends FieldsOf<Name>
      ? [fields?: FieldsOf<Name>]
      : [fields: FieldsOf<Name>]

interface Transport extends Pick<RequestOptions, 'header' | 'timeout'> {
  loadingText?: string
  /** Suppresses the error toast, for background requests such as polls. */
  isQuiet?: boolean
}

export type Fields = Record<string, string | number | boolean | undefined | null>

export const $baseURL = apiBase
export const $imagURL = `${$baseURL}/`

const REQUEST_TIMEOUT = 30_000

const pathsWithoutSession = [
  '/user/wxLogin',
  '/user/loginPwd',
  '/user/phoneRegister',
  '/user/sendPhoneCode',
  '/user/wxAppLogin',
]

/** The question banks take the token and no further header. */
const pathsWithTokenOnly = [
  '/questionBankController/ListQuestionBank',
  '/schoolQuestionController/schoolListQuestionBank',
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

export const setAppBackground = (background: boolean) => {
  inBackground = background
}

interface Failure {
  code?: number
  errMsg?: string
}

function failureText(failure: Failure) {
  const { code, errMsg = '' } = failure
  const networkText = networkTexts.find(([fragment]) => errMsg.includes(fragment))?.[1]
  return errorText(failure, networkText ?? failureTexts[Number(code)] ?? '请求失败')
}

/** Debounced: failures within a second show one toast, for the last of them. */
export function showRequestError(failure: unknown) {
  console.error('Request Error:', failure)
  hideLoading()
  if (inBackground) return
  showToastLater(failureText((failure ?? {}) as Failure), { delay: 1000, duration: 3000 })
}

export function getRequestHeaders(path: string): Headers {
  if (pathsWithoutSession.includes(path)) return {}
  if (pathsWithTokenOnly.includes(path)) return { Authorization: sessionToken() }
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
    const [session, token] = [sessionNumber(), sessionToken()]
    endLostSession(() => {
      // Windows share what is stored: another one may have begun a new session, or put the token away to do so.
      if (session !== sessionNumber() || (hasSession() && token !== sessionToken())) return
      if (hasSession()) loginOutStorage()
      else suspendSession()
      void relaunch('pages/login/login')
    })
    return undefined
  },
}

function unwrapReply({ statusCode, data }: NetworkReply, hasOtherToken: boolean, token: string) {
  const body = (data || {}) as ResponseEnvelope
  const code = statusCode === 401 ? 401 : Number(body.code)
  const isOfOtherSession = hasOtherToken || (code === 401 && hasSession() && token !== sessionToken())
  if (isOfOtherSession && code !== 201) return { ...body, code }
  return code in replyRules ? replyRules[code]!(body) : body
}

/**
 * Sends a request, handles its response code and reports failures. Responses from a previous session are dropped, and
 * one to another token than the session's neither renews nor ends it.
 */
export async function runRequest<Data>(
  send: () => Promise<NetworkReply>,
  { isQuiet = false, hasOtherToken = false } = {},
) {
  const session = sessionNumber()
  const token = sessionToken()
  const isStale = () => session !== sessionNumber()
  try {
    const reply = await send()
    return isStale() ? undefined : (unwrapReply(reply, hasOtherToken, token) as ResponseEnvelope<Data> | undefined)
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

interface SendOptions extends Transport {
  url: string
  method?: Method
  data?: unknown
  query?: object
  /** Fill the places that the path marks with ":name". */
  params?: object
  attempt?: Attempt
}

export function addressOf({ url, query, params = {} }: SendOptions) {
  const path = url.replace(/:(\w+)/g, (_place, name: string) => encodeURIComponent(String((params as Fields)[name])))
  return `${$baseURL}${path}${query ? `?${buildQueryString(query)}` : ''}`
}

function send(options: SendOptions, loading = false) {
  const { url, method = 'POST', data, header, timeout = REQUEST_TIMEOUT, loadingText = 'Loading...' } = options
  const { attempt, isQuiet } = options
  const address = addressOf(options)
  // A repetition stays its sender's, also when somebody else has signed in meanwhile.
  const session = getRequestHeaders(url)
  const start = (key?: Headers) =>
    request({ url: address, method, data, header: { ...session, ...key, ...header }, timeout })
  return withLoading(loading ? loadingText : undefined, () =>
    runRequest(() => (attempt ? attempt.send(start) : start()), {
      isQuiet,
      hasOtherToken: header?.Authorization !== undefined,
    }),
  )
}

type Send = <Path extends PathOf<Verb>, Verb extends Method = 'POST'>(
  options: Request<Verb, Path>,
  loading?: boolean,
) => ReplyTo<`${Verb} ${Path}`>

type Shorthand<Verb extends Method> = <Path extends PathOf<Verb>>(
  url: Path,
  ...fields: NoInfer<Arguments<`${Verb} ${Path}`>>
) => ReplyTo<`${Verb} ${Path}`>

/** Any endpoint of the contract, POST by default. */
export const sendRequest = send as Send

/** Like `sendRequest`, but limited to the allowed paths for guests. */
export const $cheeseApi = (async (options: SendOptions, loading?: boolean) =>
  isGuest() && !touristPermissions.requestAuthority.includes(options.url) ? undefined : send(options, loading)) as Send

export const $post = ((url: string, data?: object, attempt?: Attempt) =>
  send({ url, data, attempt })) as Shorthand<'POST'>

export const $get = ((url: string, data?: object) => send({ url, data, method: 'GET' })) as Shorthand<'GET'>

/** POST with the fields in the query. */
export const $submitForm = ((url: string, query: object, attempt?: Attempt) =>
  send({ url, query, attempt, header: { 'Content-Type': 'application/x-www-form-urlencoded' } })) as Shorthand<'POST'>

/** Unwraps `data` and throws on any code but 200. Undefined when the session has ended. */
export async function dataOf<Data>(sent: Reply<Data>) {
  const reply = await sent
  if (reply && reply.code !== 200) throw Object.assign(new Error(reply.message || '加载失败'), { code: reply.code })
  // A reply without `data` must not pass for an ended session, which would leave the page waiting.
  return reply && ((reply.data ?? null) as Data)
}

export const UNUSABLE_REPLY = '数据异常，请稍后重试'

const hasFields = (record: unknown, fields: PropertyKey[]) =>
  fields.every((field) => (Object(record)[field] ?? null) !== null)

/** Like `dataOf`, but also throws unless the data is a record with a value in each of the `required` fields. */
export async function recordOf<Data>(sent: Reply<Data>, ...required: (keyof NonNullable<Data>)[]) {
  const data = await dataOf(sent)
  if (data === undefined) return undefined
  if (!data || typeof data !== 'object' || Array.isArray(data) || !hasFields(data, required))
    throw new Error(UNUSABLE_REPLY)
  return data
}

/** Like `dataOf`, but also throws unless the data is a list whose items have a value in each `required` field. */
export async function listOf<Item>(sent: Reply<Item[] | null>, ...required: (keyof Item)[]) {
  const data = await dataOf(sent)
  if (data === undefined) return undefined
  if (!Array.isArray(data) || !data.every((item) => hasFields(item, required))) throw new Error(UNUSABLE_REPLY)
  return data
}
