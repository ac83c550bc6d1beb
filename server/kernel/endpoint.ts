import type { FastifyReply, FastifyRequest } from 'fastify'
import * as v from 'valibot'
import type { Contract, Endpoint, Envelope, FileBody } from '@contract/endpoint'
import type { Account } from './accounts'

/** A file on disk. It is deleted after the request unless the handler calls `keepFile`. */
export interface ReceivedFile {
  id: string
  path: string
  /** The form field that it came in. */
  field: string
  /** As the sender named it: text to show, never a path. */
  filename: string
  /** Read from the content, not from what the sender claims. */
  type: string
  extension: string
  size: number
}

/** What a handler gets. `user` comes from the token: never trust a user code among the fields. */
export interface Call<Declared extends Endpoint> {
  fields: v.InferOutput<Declared['fields']>
  user: Declared extends { open: true } ? Account | undefined : Account
  files: ReceivedFile[]
  request: FastifyRequest
  reply: FastifyReply
}

type Handler<Declared extends Endpoint> = (call: Call<Declared>) => Declared['reply'] | Promise<Declared['reply']>

export interface Route {
  name: string
  declared: Endpoint
  handle: (call: Call<Endpoint & { open: true }>) => unknown
}

/**
 * One handler for each endpoint of a contract. A handler runs in one transaction; an `async` one does its waiting
 * first and then calls `transaction` itself.
 */
export const implement = <Endpoints extends Contract>(
  contract: Endpoints,
  handlers: { [Name in keyof Endpoints]: Handler<Endpoints[Name] & Endpoint> },
) =>
  Object.entries(contract).map(([name, declared]): Route => ({
    name,
    declared,
    handle: handlers[name as keyof Endpoints] as Route['handle'],
  }))

export function ok(): Envelope<void>
export function ok<Data>(data: NoInfer<Data>, message?: string): Envelope<Data>
export function ok(data?: unknown, message = '操作成功'): Envelope {
  return { code: 200, message, data }
}

/** A "no" whose message is meant for the user. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code: number,
    readonly data?: unknown,
  ) {
    super(message)
  }
}

/** Ends the request and rolls its writes back. The app reports code 201 by itself; other codes are for its caller. */
export function refuse(message: string, code = 201, data?: unknown): never {
  throw new Refusal(message, code, data)
}

/** The code of a refusal whose reason passes: the app tries again what must arrive. */
export const UNAVAILABLE = 503

export const notFound = () => refuse('没有这个文件', 404)
export const tooLarge = () => refuse('上传的内容太大', 413)

const NO_MESSAGE = '?'

/** Outside input in its checked form, or a refusal that names the field. */
export function parse<Schema extends v.GenericSchema>(schema: Schema, input: unknown) {
  const { success, output, issues } = v.safeParse(schema, input, { abortEarly: true, message: NO_MESSAGE })
  if (success) return output
  const [issue] = issues
  return refuse(issue.message === NO_MESSAGE ? `参数 ${v.getDotPath(issue) ?? ''} 不正确` : issue.message)
}

export class FileReply implements FileBody {
  readonly isFile = true
  constructor(
    readonly type: string,
    readonly content: Buffer | string | AsyncIterable<string> | { path: string },
  ) {}
}

/** A reply that is no JSON: a picture, a sound, streamed text, or a file on disk. */
export const file = (type: string, content: FileReply['content']) => new FileReply(type, content)

/** For `.limit()` and `.offset()`. */
export const offsetOf = (page: number, size: number) => (page - 1) * size

/** One page of a list that is held in memory. */
export const pageOf = <Item>(items: Item[], page: number, size: number) =>
  items.slice(offsetOf(page, size), page * size)
