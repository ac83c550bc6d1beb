/*
 * Runs as a child process that draws the pages of one file, given with its format as arguments.
 * Each message is a page number and each answer a ConverterReply; the process ends when the
 * channel to its parent closes.
 */
import { readFile } from 'node:fs/promises'
import { DAMAGED_FILE, UnreadableFile, type ConverterReply } from './document'

const [path, format] = process.argv.slice(2) as [string, string]

async function openDocument() {
  const content = await readFile(path)
  if (format === '.pdf') return (await import('./pdf')).openPdf(content)
  if (format === '.epub') return (await import('./epub')).openEpub(content)
  if (format === '.txt') return (await import('./text')).openText(content)
  return (await import('./raster')).openPicture(content)
}

/**
 * Keeps the promise, so the file is opened once and a failure to open it repeats for later pages.
 */
let opened: ReturnType<typeof openDocument> | undefined

async function render(page: number): Promise<ConverterReply> {
  try {
    const { draw, totalPages } = await (opened ??= openDocument())
    return { svg: await draw(page), totalPages }
  } catch (error) {
    return { failure: error instanceof UnreadableFile ? error.message : DAMAGED_FILE }
  }
}

process.on('message', async (page: number) => process.send!(await render(page)))
process.on('disconnect', () => process.exit())
