/*
 * Turns one page of an uploaded book into SVG, with a reader chosen by the file's format. The last
 * document is kept in a module variable: further pages of the same path reuse it, and another path
 * replaces it.
 */
import { readFile } from 'node:fs/promises'
import type { BookDocument } from './document'

interface Source {
  path: string
  format: string
  layout: number
}

async function openDocument({ path, format, layout }: Source) {
  // Each reader is imported on demand. PDF comes first because it reads from the path, while the
  // others need the whole content.
  if (format === '.pdf') return (await import('./pdf')).openPdf(path)
  const content = await readFile(path)
  if (format === '.epub') return (await import('./epub')).openEpub(content, layout)
  if (format === '.txt') return (await import('./text')).openText(content)
  return (await import('./raster')).openPicture(content)
}

/** Stays open for the next page. */
let opened: { path: string; document: Promise<BookDocument> } | undefined

/** A page of an uploaded file, counted from 1, as an SVG picture. */
export default async function renderPage({ page, ...source }: Source & { page: number }) {
  // The promise is stored before it settles, so overlapping calls for one path share a single
  // opening.
  if (opened?.path !== source.path) opened = { path: source.path, document: openDocument(source) }
  const { draw, totalPages } = await opened.document
  return { svg: await draw(page), totalPages }
}
