/** An uploaded file that has been opened. */
export interface BookDocument {
  totalPages: number
  /** The page, counted from 1, as an SVG picture. */
  draw: (page: number) => string | Promise<string>
}

/** Its message is meant for the user. */
export class UnreadableFile extends Error {}

/** What the converter's process answers to a page number. */
export type ConverterReply = { svg: string; totalPages: number } | { failure: string }

export const DAMAGED_FILE = '文件已损坏或无法读取，请换一个文件'
