// Plain JavaScript, since a thread doesn't inherit the TypeScript loader.
import { parentPort, workerData } from 'node:worker_threads'
import { utils, write } from '@e965/xlsx'

const COLUMN_WIDTH = 16

/** Texts become text cells, so one that begins with "=" is never a formula. */
const sheet = utils.aoa_to_sheet(workerData.rows)
sheet['!cols'] = workerData.rows[0].map(() => ({ wch: COLUMN_WIDTH }))

const book = utils.book_new(sheet, workerData.name)
parentPort.postMessage(write(book, { type: 'buffer', bookType: 'xlsx', bookSST: true, compression: true }))
