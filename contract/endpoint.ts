import * as v from 'valibot'

/** The body of an ordinary reply. Only code 200 is success. */
export interface Envelope<Data = unknown> {
  code: number
  message?: string
  msg?: string
  data: Data
  token?: string
}

interface EndpointOptions {
  /** Answers without a session too. */
  open?: true
  /** Creates something or uses it up: sent again in the same attempt, it has the first request's result. */
  once?: true
  /** How often an account may have it write something in a day. The standard is far above what a person does. */
  perDay?: number
  /** Takes files in a multipart form. */
  upload?: true
  /** The largest body, 256 KB by default: no larger than its fields need, since everybody waits while it is parsed. */
  maxBytes?: number
}

export interface Endpoint extends EndpointOptions {
  fields: v.GenericSchema<object>
  /** Only a type: what a successful reply's body looks like. */
  reply: unknown
}

export type Contract = Record<`${'GET' | 'POST' | 'PUT' | 'DELETE'} /${string}`, Endpoint>

/** A file or stream in place of a JSON body. */
export interface FileBody {
  readonly isFile: true
}

/** The type of `data` in the usual envelope. */
export const data = <Data = void>() => undefined as unknown as Envelope<Data>

/** The type of a body that is not the usual envelope. */
export const body = <Body>() => undefined as unknown as Body

/** `fields` are those of the query, the body and the path together. */
export const endpoint = <Fields extends v.ObjectEntries, Reply, const Options extends EndpointOptions = object>(
  fields: Fields,
  reply: Reply,
  options?: Options,
) => ({ ...(options as Options), fields: v.object(fields), reply })

/** A picture, sound or page that anybody may fetch. */
export const publicFile = <Fields extends v.ObjectEntries>(fields: Fields) =>
  endpoint(fields, body<FileBody>(), { open: true })
