/*
 * Converts marks between shapes and the SVG markup in which they are stored. Reading accepts only
 * tags and attributes that the drawing tools produce; these lists are derived by running every
 * tool once, so a new tool extends them by itself. A stored record is parsed, copied into a fresh
 * shape and only then shown.
 */
import { crossAt, DRAWING_TOOLS, strokePath, type Shape } from './drawingTools'
import type { ReaderAnnotation } from './storedMaps'

/**
 * One point is enough, because only the names of tags and attributes matter. Previews are not
 * sampled, so `marker-end` is not accepted.
 */
const samples = Object.values(DRAWING_TOOLS).map(({ shape }) => shape([{ x: 0, y: 0 }], { color: '', width: 1 }))
const childSamples = samples.flatMap(({ children = [] }) => children)
const allSamples = [...samples, ...childSamples]

const TAGS = new Set(allSamples.map(({ tag }) => tag))
const CHILD_TAGS = new Set(childSamples.map(({ tag }) => tag))
const ATTRIBUTES = new Set(allSamples.flatMap(({ attributes }) => Object.keys(attributes)))

export function toMarkup({ tag, attributes, children = [] }: Shape): string {
  const pairs = Object.entries(attributes).map(([name, value]) => ` ${name}="${value}"`)
  return `<${tag}${pairs.join('')}>${children.map(toMarkup).join('')}</${tag}>`
}

function copyOf(element: Element): Shape {
  const tag = element.localName
  if (tag === 'g') {
    // Children of other kinds are dropped; the group itself stays.
    const children = [...element.children].filter(({ localName }) => CHILD_TAGS.has(localName))
    return { tag, attributes: {}, children: children.map(copyOf) }
  }
  const accepted = [...element.attributes].filter(({ name }) => ATTRIBUTES.has(name))
  return { tag, attributes: Object.fromEntries(accepted.map(({ name, value }) => [name, value])) }
}

/** A path that never left its first point would be invisible. */
function visiblePath(d: string) {
  const points = [...d.matchAll(/([\d.-]+)\s+([\d.-]+)/g)].map(([, x, y]) => ({ x: Number(x), y: Number(y) }))
  const [first] = points
  // Without any pair of numbers `first` is undefined, and the path is returned as it was.
  const isDot = first && points.every(({ x, y }) => Math.abs(x - first.x) < 0.1 && Math.abs(y - first.y) < 0.1)
  return isDot ? crossAt(first) : d
}

function parse(markup: string) {
  // The content of a template is inert: nothing in it loads or runs.
  const template = document.createElement('template')
  template.innerHTML = markup
  // Only the first node counts, so text or even a space before the element makes the record
  // unreadable.
  const node = template.content.firstChild
  if (!(node instanceof Element) || !TAGS.has(node.localName)) return undefined
  const shape = copyOf(node)
  if (shape.tag === 'path' && shape.attributes.d) shape.attributes.d = visiblePath(String(shape.attributes.d))
  return shape
}

/** What a stored record shows; undefined for anything that no tool draws. */
export function shapeOf(record: ReaderAnnotation | null): Shape | undefined {
  // Markup takes precedence over the separate path fields.
  if (record?.outerHTML) return parse(record.outerHTML)
  if (record?.d) return strokePath(record.d, { color: record.stroke ?? '#ff0000', width: record.strokeWidth ?? 2 })
}
