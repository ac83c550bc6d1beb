import { readFile } from 'node:fs/promises'
import { read, utils } from '@e965/xlsx'
import { unzipSync } from 'fflate'
import { UnreadableFile } from '../../kernel/readers/messages'

/** Far more than a list of examinees needs, with all its formats. */
const MAX_UNPACKED_BYTES = 50 * 1024 ** 2

function unpackedSize(content: Buffer) {
  let size = 0
  try {
    unzipSync(content, { filter: ({ originalSize }) => ((size += originalSize), false) })
  } catch {
    // An older format, which isn't packed.
  }
  return size
}

/** The first two columns of the first sheet; nothing if the file is no spreadsheet. */
export default async function readSheet({ path, maxRows }: { path: string; maxRows: number }) {
  const content = await readFile(path)
  if (unpackedSize(content) > MAX_UNPACKED_BYTES) throw new UnreadableFile('表格展开后过大，请只保留考生名单后再上传')
  try {
    const { Sheets, SheetNames } = read(content, { sheets: 0, sheetRows: maxRows })
    const range = `A1:B${maxRows}`
    return utils.sheet_to_json<string[]>(Sheets[SheetNames[0]!]!, { header: 1, raw: false, defval: '', range })
  } catch {
    return []
  }
}
