/** What a reading process is asked: to call the default export of a module. */
export interface ReadRequest {
  module: string
  input: unknown
}

export type ReadReply = { result: unknown; isLarge: boolean } | { failure: string }

/** Its message is meant for the user. */
export class UnreadableFile extends Error {}

export const DAMAGED_FILE = '文件已损坏或无法读取，请换一个文件'
