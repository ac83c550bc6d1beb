/** What a reading process is asked: to call the default export of a module. */
export interface ReadRequest {
  module: string
  input: unknown
}

/** A failure that `passes` is none of the file's: the same file may be read later. */
export type ReadReply = { result: unknown; isLarge: boolean } | { failure: string; passes?: true }

/** Its message is meant for the user. */
export class UnreadableFile extends Error {}

export const DAMAGED_FILE = '文件已损坏或无法读取，请换一个文件'

export const INTERRUPTED = { failure: '服务器繁忙，请稍后重试', passes: true } as const
