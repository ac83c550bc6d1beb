/** A point of a stroke in staff spaces: x, y upwards, and the pen's width there. */
type PenPoint = [x: number, y: number, width: number]

const stepsPerPiece = 8

/** The smooth line through the points, as a Catmull-Rom spline. */
function smooth(points: PenPoint[]): PenPoint[] {
  const at = (index: number) => points[Math.min(points.length - 1, Math.max(0, index))]!
  const line: PenPoint[] = []
  for (let piece = 0; piece < points.length - 1; piece++) {
    const [before, from, to, after] = [at(piece - 1), at(piece), at(piece + 1), at(piece + 2)]
    for (let step = 0; step < stepsPerPiece; step++) {
      const t = step / stepsPerPiece
      line.push(
        from.map((value, i) => {
          const [a, b, c] = [before[i]!, to[i]!, after[i]!]
          return value + 0.5 * t * (b - a + t * (2 * a - 5 * value + 4 * b - c + t * (3 * (value - b) + c - a)))
        }) as PenPoint,
      )
    }
  }
  return [...line, at(points.length - 1)]
}

const round = (value: number) => Math.round(value * 100) / 100

/** The outline of a broad pen's way through the points "x y width, …", as path data with y downwards. */
export function stroke(way: string, upsideDown = false) {
  const points = way.split(', ').map((point) => point.split(' ').map(Number) as PenPoint)
  const line = smooth(points.map(([x, y, width]) => [x, upsideDown ? -y : y, width]))
  const side = (direction: 1 | -1) =>
    line.map(([x, y, width], index) => {
      const [x1, y1] = line[Math.max(0, index - 1)]!
      const [x2, y2] = line[Math.min(line.length - 1, index + 1)]!
      const length = Math.hypot(x2 - x1, y2 - y1) || 1
      const offset = (direction * Math.max(0, width)) / 2 / length
      return `${round(x - (y2 - y1) * offset)} ${round(-(y + (x2 - x1) * offset))}`
    })
  return `M${[...side(1), ...side(-1).reverse()].join('L')}Z`
}

export const disc = (x: number, y: number, radius: number) =>
  `M${round(x - radius)} ${-y}a${radius} ${radius} 0 1 1 ${2 * radius} 0a${radius} ${radius} 0 1 1 ${-2 * radius} 0Z`

export const block = (x: number, y: number, width: number, height: number) =>
  `M${x} ${-y}h${width}v${height}h${-width}Z`
