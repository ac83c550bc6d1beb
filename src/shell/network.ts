import { apiBase } from './device'
import { localPath } from './localFiles'
import { objectToQueryString } from './queryText'

export type Headers = Record<string, string | boolean>

export interface RequestOptions {
  url: string
  method?: string
  /** A JSON body; with GET the query parameters. */
  data?: unknown
  header?: Headers
  timeout?: number
  responseType?: keyof typeof readers
  /** Goes on after its document has closed. */
  keepalive?: boolean
}

export interface NetworkReply<Data = unknown> {
  statusCode: number
  data: Data
}

/** A request that got no reply. `code` -1 is a connection that failed, -1005 one that was lost. */
export class NetworkFailure extends Error {
  override name = 'NetworkFailure'
  override message = ''
  constructor(
    readonly errMsg: string,
    readonly code?: number,
  ) {
    super()
  }
}

export interface Progress {
  progress: number
  bytesSent: number
  bytesExpected: number
}

const TRANSFER_TIMEOUT = 60_000

function failure(kind: 'timeout' | 'abort' | 'fail') {
  if (kind === 'timeout') return new NetworkFailure('request:fail timeout')
  if (kind === 'abort') return new NetworkFailure('request:fail abort')
  return navigator.onLine ? new NetworkFailure('request:fail', -1) : new NetworkFailure('request:fail (-1005)', -1005)
}

const headersOf = (header: Headers = {}) =>
  Object.fromEntries(Object.entries(header).map(([name, value]) => [name, String(value)]))

function withQuery(url: string, data: unknown) {
  const query = objectToQueryString(data ?? {})
  return query ? `${url}${url.includes('?') ? '&' : '?'}${query}` : url
}

export function readJson(text: string, reviver?: (key: string, value: unknown) => unknown): unknown {
  try {
    return JSON.parse(text, reviver)
  } catch {
    return text
  }
}

/** A null in a list of records is dropped, so that it doesn't take the rest of the list with it. */
const withoutNullRecords = (_key: string, value: unknown) =>
  Array.isArray(value) && value.every((item) => typeof item === 'object') ? value.filter(Boolean) : value

/** A reviver is called for every value, so only the rare reply that needs one gets it. */
const NULL_IN_LIST = /[[,]\s*null/

const readers = {
  async json(reply: Response) {
    const text = await reply.text()
    return readJson(text, NULL_IN_LIST.test(text) ? withoutNullRecords : undefined)
  },
  text: (reply: Response) => reply.text(),
  arraybuffer: (reply: Response) => reply.arrayBuffer(),
}

export async function request(options: RequestOptions): Promise<NetworkReply> {
  const { url, data, header, timeout = TRANSFER_TIMEOUT, responseType = 'json', keepalive } = options
  const method = (options.method ?? 'GET').toUpperCase()
  const hasBody = method !== 'GET' && data !== undefined
  const headers = headersOf(header)
  if (hasBody && !Object.keys(headers).some((name) => name.toLowerCase() === 'content-type')) {
    headers['Content-Type'] = 'application/json'
  }
  try {
    const reply = await fetch(method === 'GET' ? withQuery(url, data) : url, {
      method,
      headers,
      body: hasBody ? (typeof data === 'string' ? data : JSON.stringify(data)) : undefined,
      signal: AbortSignal.timeout(timeout),
      keepalive,
      // The back end knows a browser by its cookie, also when it has an address of its own.
      credentials: url.startsWith(apiBase) ? 'include' : 'same-origin',
    })
    return { statusCode: reply.status, data: await readers[responseType](reply) }
  } catch (error) {
    throw failure((error as Error).name === 'TimeoutError' ? 'timeout' : 'fail')
  }
}

/** Whether the URL responds at all, with any status. */
export const isReachable = (url: string) =>
  fetch(url, { method: 'HEAD', mode: 'no-cors' }).then(
    () => true,
    () => false,
  )

interface Transfer {
  url: string
  method: 'GET' | 'POST'
  header?: Headers
  body?: FormData
  responseType?: XMLHttpRequestResponseType
  signal?: AbortSignal
  onProgress?: (progress: Progress) => void
}

/** Uses XMLHttpRequest because fetch reports no upload progress. */
function transfer<Data>({ url, method, header, body, responseType = '', signal, onProgress }: Transfer) {
  return new Promise<NetworkReply<Data>>((resolve, reject) => {
    const call = new XMLHttpRequest()
    call.open(method, url)
    call.responseType = responseType
    // Counted from the last progress: a long video on a slow connection is no failure.
    let timer: ReturnType<typeof setTimeout>
    function restartTimeout() {
      clearTimeout(timer)
      timer = setTimeout(() => {
        reject(failure('timeout'))
        call.abort()
      }, TRANSFER_TIMEOUT)
    }
    for (const [name, value] of Object.entries(headersOf(header))) call.setRequestHeader(name, value)
    const progressOf = method === 'POST' ? call.upload : call
    progressOf.onprogress = ({ loaded, total }) => {
      restartTimeout()
      const progress = total ? Math.round((loaded / total) * 100) : 0
      onProgress?.({ progress, bytesSent: loaded, bytesExpected: total })
    }
    call.onload = () => resolve({ statusCode: call.status, data: call.response as Data })
    call.onerror = () => reject(failure('fail'))
    call.onabort = () => reject(failure('abort'))
    call.onloadend = () => clearTimeout(timer)
    if (signal?.aborted) return reject(failure('abort'))
    signal?.addEventListener('abort', () => call.abort())
    restartTimeout()
    call.send(body)
  })
}

interface UploadOptions {
  url: string
  header?: Headers
  fields: Record<string, string>
  file: { name: string; content: Blob; filename?: string }
  signal?: AbortSignal
  onProgress?: (progress: Progress) => void
}

/** One file and its fields as a multipart form; returns the reply text as it came. */
export function upload({ url, header, fields, file, signal, onProgress }: UploadOptions) {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.append(name, value)
  form.append(file.name, file.content, file.filename)
  return transfer<string>({ url, method: 'POST', header, body: form, signal, onProgress })
}

export async function download(url: string, header?: Headers, onProgress?: (progress: Progress) => void) {
  const { statusCode, data } = await transfer<Blob>({ url, method: 'GET', header, responseType: 'blob', onProgress })
  return { statusCode, tempFilePath: statusCode === 200 ? localPath(data) : '' }
}

/** Streams the response body in chunks. */
export async function* stream(options: RequestOptions, signal?: AbortSignal): AsyncGenerator<Uint8Array> {
  const reply = await fetch(options.url, {
    method: options.method ?? 'POST',
    headers: { 'Content-Type': 'application/json', ...headersOf(options.header) },
    body: JSON.stringify(options.data),
    signal,
  })
  if (!reply.ok || !reply.body) throw new NetworkFailure(`request:fail ${reply.status}`, reply.status)
  const reader = reply.body.getReader()
  for (let part = await reader.read(); !part.done; part = await reader.read()) yield part.value
}
