import type { Account } from './accounts'

export type Fields = Record<string, unknown>

export interface UploadedFile {
  name: string
  filename: string
  type: string
  data: Buffer
}

/** What a request brings. */
export interface Content {
  /** Query and body fields in one record; the body wins. */
  fields: Fields
  query: Record<string, string>
  body: unknown
  params: Record<string, string>
  files: UploadedFile[]
}

export interface Call extends Content {
  user: Account
}

type OpenCall = Content & Partial<Call>

export type Reply = { code: number; message: string; data?: unknown; token?: string } & Fields

export class FileReply {
  constructor(
    readonly type: string,
    readonly data: Buffer | string | AsyncIterable<string>,
  ) {}
}

type Answer = Reply | FileReply | Fields | unknown[]
type Handle<From> = (call: From) => Answer | Promise<Answer>

interface OpenEndpoint {
  handleOpen: Handle<OpenCall>
}

export type Endpoints = Record<`${'GET' | 'POST'} /${string}`, Handle<Call> | OpenEndpoint>

/** An endpoint that answers without a session, too. */
export const open = (handleOpen: Handle<OpenCall>): OpenEndpoint => ({ handleOpen })

export const ok = (data?: unknown, extra: Fields = {}): Reply => ({ code: 200, message: '操作成功', data, ...extra })

export const refuse = (message: string, code = 201): Reply => ({ code, message })

export const missing = () => refuse('没有这个文件', 404)

/** A reply that is no record: a picture, a sound, or text that arrives piece by piece. */
export const file = (type: string, data: Buffer | string | AsyncIterable<string>) => new FileReply(type, data)

export const text = (value: unknown) => (value === undefined || value === null ? '' : String(value))

export const page = <T>(list: T[], fields: Fields, sizeKey = 'size') => {
  const size = Math.max(1, Number(fields[sizeKey]) || 10)
  const start = (Math.max(1, Number(fields.page) || 1) - 1) * size
  return list.slice(start, start + size)
}
