import { createCanvas, loadImage, type Canvas } from '@napi-rs/canvas'
import { PAGE_HEIGHT, PAGE_WIDTH, picturePage } from '../pages/page'
import type { BookDocument } from './document'

/** Twice the page's size, so that small print stays sharp when the reader zooms. */
const DENSITY = 2
const JPEG_QUALITY = 85

/** A white canvas of the given proportions that fits the page, and the scale at which the source fills it. */
export function pageCanvas({ width, height }: { width: number; height: number }) {
  const scale = DENSITY * Math.min(PAGE_WIDTH / width, PAGE_HEIGHT / height)
  const canvas = createCanvas(Math.ceil(width * scale), Math.ceil(height * scale))
  const context = canvas.getContext('2d')
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  return { canvas, context, scale }
}

/** Not `encode`, which crashes the process if the canvas is collected meanwhile. */
export const canvasPage = (canvas: Canvas) => picturePage(canvas.encodeSync('jpeg', JPEG_QUALITY))

export async function openPicture(content: Buffer): Promise<BookDocument> {
  const picture = await loadImage(content)
  const { canvas, context } = pageCanvas(picture)
  context.drawImage(picture, 0, 0, canvas.width, canvas.height)
  return { totalPages: 1, draw: () => canvasPage(canvas) }
}
