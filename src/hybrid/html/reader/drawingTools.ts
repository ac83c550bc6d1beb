/*
 * Turns a pointer trace and a brush into SVG elements held as plain data. Each tool supplies a
 * `shape` function for the finished mark, and may supply a `preview` for the time of the gesture.
 * Freehand tools use the points of the trace, while the others look only at its first and last
 * point. The results carry everything needed to draw them, so they can be written out as markup
 * and read back later.
 */
import { distance, type Point } from './geometry'

/** An SVG element as data. */
export interface Shape {
  tag: string
  attributes: Record<string, string | number>
  children?: Shape[]
}

export interface Brush {
  color: string
  width: number
}

/** A gesture so far: its first point, then the points it moved to. */
export type Trace = [Point, ...Point[]]

interface Tool {
  title: string
  icon: string
  /** Ends where the pointer leaves the page. */
  isFreehand?: true
  shape: (trace: Trace, brush: Brush) => Shape
  /** Shown during the gesture, where that differs from the result. */
  preview?: (trace: Trace, brush: Brush) => Shape
}

export const ARROW_MARKER_ID = 'arrowhead'
const BARB_ANGLE = Math.PI / 6

const stroke = ({ color, width }: Brush) => ({ stroke: color, 'stroke-width': width })
const roundStroke = (brush: Brush) => ({ ...stroke(brush), 'stroke-linecap': 'round', 'stroke-linejoin': 'round' })
/**
 * A trace of one point yields that point twice, so every tool must cope with a gesture of no
 * length.
 */
const endsOf = (trace: Trace) => [trace[0], trace.at(-1)!] as const

/** Keeps a stroke of one point visible. */
export const crossAt = ({ x, y }: Point) => `M ${x - 1} ${y} L ${x + 1} ${y} M ${x} ${y - 1} L ${x} ${y + 1}`

export const strokePath = (d: string, brush: Brush, extra = {}): Shape => ({
  tag: 'path',
  attributes: { ...roundStroke(brush), fill: 'none', ...extra, d },
})

/**
 * Begins with a small cross, so that a mere tap shows, and continues from the cross's lower end.
 * Points less than 1 unit from the last one kept are dropped; since the comparison is with the
 * kept point, slow movement still adds up.
 */
function pathThrough([start, ...rest]: Trace) {
  let path = crossAt(start)
  let last = start
  for (const point of rest) {
    if (distance(last, point) < 1) continue
    path += ` L ${point.x} ${point.y}`
    last = point
  }
  return path
}

function rectangle(trace: Trace, brush: Brush): Shape {
  const [a, b] = endsOf(trace)
  // At least 1 in each direction, so that a tap or a straight drag still leaves something visible.
  const size = { width: Math.max(1, Math.abs(b.x - a.x)), height: Math.max(1, Math.abs(b.y - a.y)) }
  const corner = { x: Math.min(a.x, b.x), y: Math.min(a.y, b.y) }
  return { tag: 'rect', attributes: { ...corner, ...size, fill: 'none', ...stroke(brush) } }
}

function ellipse(trace: Trace, brush: Brush): Shape {
  const [a, b] = endsOf(trace)
  // The minimum applies to the diameter, so a radius is never below 0.5.
  const radii = { rx: Math.max(1, Math.abs(b.x - a.x)) / 2, ry: Math.max(1, Math.abs(b.y - a.y)) / 2 }
  const centre = { cx: (a.x + b.x) / 2, cy: (a.y + b.y) / 2 }
  return { tag: 'ellipse', attributes: { ...centre, ...radii, fill: 'none', ...stroke(brush) } }
}

function line(trace: Trace, brush: Brush, extra = {}): Shape {
  const [a, b] = endsOf(trace)
  const ends = { x1: a.x, y1: a.y, x2: b.x, y2: b.y }
  return { tag: 'line', attributes: { ...ends, ...stroke(brush), 'stroke-linecap': 'round', ...extra } }
}

/**
 * Draws the head as two barbs, each 30 degrees off the shaft. For an arrow from (0, 0) to (100, 0)
 * with width 3 the barbs are 12 long and end near (89.6, 6) and (89.6, -6).
 */
function arrow(trace: Trace, brush: Brush): Shape {
  const [tail, tip] = endsOf(trace)
  const direction = Math.atan2(tip.y - tail.y, tip.x - tail.x)
  // Thin brushes get a head of 8: width 1 would give only 4.
  const length = Math.max(8, 4 * brush.width)
  const barb = (angle: number) =>
    `M ${tip.x} ${tip.y} L ${tip.x - length * Math.cos(angle)} ${tip.y - length * Math.sin(angle)}`
  const d = `${barb(direction - BARB_ANGLE)} ${barb(direction + BARB_ANGLE)}`
  const head = { tag: 'path', attributes: { d, ...roundStroke(brush) } }
  return { tag: 'g', attributes: {}, children: [line(trace, brush), head] }
}

export type ToolName = 'pen' | 'highlighter' | 'rectangle' | 'circle' | 'arrow'

/** What these tools draw is also all that is accepted from storage. */
export const DRAWING_TOOLS: Record<ToolName, Tool> = {
  pen: {
    title: '画笔',
    icon: 'i-tabler-ballpen',
    isFreehand: true,
    shape: (trace, brush) => strokePath(pathThrough(trace), brush),
  },
  highlighter: {
    title: '荧光笔',
    icon: 'i-tabler-highlight',
    isFreehand: true,
    shape: (trace, { color, width }) => strokePath(pathThrough(trace), { color, width: width * 3 }, { opacity: 0.5 }),
  },
  rectangle: { title: '矩形', icon: 'i-tabler-square', shape: rectangle },
  circle: { title: '圆形', icon: 'i-tabler-circle', shape: ellipse },
  arrow: {
    title: '箭头',
    icon: 'i-tabler-arrow-up-right',
    shape: arrow,
    // The marker must be defined in the page that shows the preview. The finished arrow has its
    // own head and does not depend on it.
    preview: (trace, brush) => line(trace, brush, { 'marker-end': `url(#${ARROW_MARKER_ID})` }),
  },
}
