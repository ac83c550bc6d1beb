import type { Note } from './music'
import { block } from './pen'

/** Lengths are staff spaces; y grows downwards from the top line. */
export const headWidth = 1.3
const pixelsPerSpace = 11
const ink = '#20242e'

export interface Head {
  /** Half spaces above the bottom line. */
  height: number
  accidental?: number
}

export interface Placed {
  note: Note
  x: number
  /** From below. */
  heads: Head[]
}

export const yOf = (height: number) => 4 - height / 2

export class Drawing {
  private paths: string[] = []
  private top = -0.6
  private bottom = 4.6

  draw(path: string, x: number, y: number, scale = 1) {
    const size = scale === 1 ? '' : ` scale(${scale})`
    this.paths.push(`<path transform="translate(${x.toFixed(2)} ${y.toFixed(2)})${size}" d="${path}"/>`)
  }

  /** Keeps room for what stands above or below the staff. */
  reach(...heights: number[]) {
    this.top = Math.min(this.top, ...heights)
    this.bottom = Math.max(this.bottom, ...heights)
  }

  picture(width: number) {
    const height = this.bottom - this.top + 0.6
    const lines = [0, 1, 2, 3, 4].map((line) => block(0, -line + 0.05, width, 0.1)).join('')
    const size = `width="${Math.round(width * pixelsPerSpace)}" height="${Math.round(height * pixelsPerSpace)}"`
    const view = `viewBox="0 ${(this.top - 0.3).toFixed(2)} ${width.toFixed(2)} ${height.toFixed(2)}"`
    return `<svg xmlns="http://www.w3.org/2000/svg" ${size} ${view} fill="${ink}"><path opacity=".6" d="${lines}"/>${this.paths.join('')}</svg>`
  }
}
