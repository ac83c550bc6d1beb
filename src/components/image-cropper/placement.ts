import { clamp } from '@vueuse/core'
import type { Size } from '@/shell/pictures'

const MAX_ZOOM = 5

/** A CSS matrix that turns a picture by quarter turns and scales it about its centre, from the frame's top left corner. */
export type Matrix = number[]

/** At zoom 1 the picture just covers the frame. */
export function zoomOf([a = 1, b = 0]: Matrix, picture: Size, frame: Size) {
  const width = Math.abs(a) * picture.width + Math.abs(b) * picture.height
  const height = Math.abs(b) * picture.width + Math.abs(a) * picture.height
  return { width, height, zoom: Math.min(width / frame.width, height / frame.height) }
}

/** The nearest placement that leaves no gap in the frame, zoomed about the frame's centre if a zoom is `wanted`. */
export function coverFrame(matrix: Matrix, picture: Size, frame: Size, wanted?: number): Matrix {
  const shown = zoomOf(matrix, picture, frame)
  const factor = clamp(wanted ?? shown.zoom, 1, MAX_ZOOM) / shown.zoom
  const shift = (side: keyof Size, current = 0) => {
    const centred = (frame[side] - picture[side]) / 2
    const slack = Math.max(0, shown[side] * factor - frame[side]) / 2
    return centred + clamp((current - centred) * factor, -slack, slack)
  }
  return [...matrix.slice(0, 4).map((value) => value * factor), shift('width', matrix[4]), shift('height', matrix[5])]
}

export const centredIn = (picture: Size, frame: Size): Matrix => [
  1,
  0,
  0,
  1,
  (frame.width - picture.width) / 2,
  (frame.height - picture.height) / 2,
]
