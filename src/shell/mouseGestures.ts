/**
 * Lets a mouse do what a finger does: a drag is repeated as touch events, scrolls what a finger would scroll and ends
 * in no click. The wheel moves horizontal rows and turns pickers.
 */

const DRAG_THRESHOLD = 10
/** Taller horizontal scrollers leave the wheel to the page. */
const MAX_ROW_HEIGHT = 120
const PICKER_STEP = 40

const axes = {
  x: { side: 'left', size: 'clientWidth', content: 'scrollWidth', overflow: 'overflowX', client: 'clientX' },
  y: { side: 'top', size: 'clientHeight', content: 'scrollHeight', overflow: 'overflowY', client: 'clientY' },
} as const
type Axis = keyof typeof axes

function* ancestors(target: Element) {
  for (let node: Element | null = target; node; node = node.parentElement) yield node
}

function isScroller(node: Element, axis: Axis) {
  const { size, content, overflow } = axes[axis]
  return node[content] > node[size] + 1 && /auto|scroll/.test(getComputedStyle(node)[overflow])
}

const allowsPan = (node: Element, axis: Axis) =>
  new RegExp(`auto|manipulation|pan-${axis}`).test(getComputedStyle(node).touchAction)

const snaps = (node: Element) => getComputedStyle(node).scrollSnapType !== 'none'

/** Returns whether a listener claimed the gesture with `preventDefault`. */
function dispatchTouch(type: string, target: Element, { clientX, clientY, pageX, pageY }: PointerEvent) {
  const changedTouches = [{ identifier: 0, target, clientX, clientY, pageX, pageY }]
  const touches = type === 'touchstart' || type === 'touchmove' ? changedTouches : []
  const event = new Event(type, { bubbles: true, cancelable: true })
  return !target.dispatchEvent(Object.assign(event, { touches, targetTouches: touches, changedTouches }))
}

/** Returns the handler of a drag's moves. A snapping scroller turns by one page instead of following the mouse. */
function dragScroll(scroller: Element, axis: Axis, start: PointerEvent) {
  const { side, size, client } = axes[axis]
  const isPaged = snaps(scroller)
  let last = start
  return (move: PointerEvent) => {
    const distance = last[client] - move[client]
    if (!isPaged) scroller.scrollBy({ [side]: distance, behavior: 'instant' })
    else if (last === start)
      scroller.scrollBy({ [side]: Math.sign(distance) * scroller[size] * 0.6, behavior: 'smooth' })
    last = move
  }
}

function swallowClick() {
  const listeners = new AbortController()
  const swallow = (event: Event) => {
    event.preventDefault()
    event.stopPropagation()
  }
  window.addEventListener('click', swallow, { capture: true, signal: listeners.signal })
  window.addEventListener('pointerdown', () => listeners.abort(), { capture: true, signal: listeners.signal })
  setTimeout(() => listeners.abort())
}

function followDrag(start: PointerEvent, target: Element) {
  const listeners = new AbortController()
  const options = { capture: true, signal: listeners.signal }
  const { classList } = document.documentElement
  let axis: Axis | undefined
  let scroll: ((move: PointerEvent) => void) | undefined
  /** False for a drag that nothing responds to: that one selects text. */
  let isGesture = false

  function handleMove(move: PointerEvent) {
    const isClaimed = dispatchTouch('touchmove', target, move)
    const [x, y] = [Math.abs(move.clientX - start.clientX), Math.abs(move.clientY - start.clientY)]
    if (!axis && Math.max(x, y) > DRAG_THRESHOLD) {
      const along = (axis = x > y ? 'x' : 'y')
      const owner = [...ancestors(target)].find((node) => !allowsPan(node, along) || isScroller(node, along))
      if (owner && allowsPan(owner, along)) scroll = dragScroll(owner, along, start)
      isGesture = owner !== undefined
    }
    isGesture ||= isClaimed && axis !== undefined
    if (!isGesture) return
    classList.add('mouse-dragging')
    getSelection()?.removeAllRanges()
    if (!isClaimed) scroll?.(move)
  }

  function handleEnd(end: PointerEvent) {
    listeners.abort()
    classList.remove('mouse-dragging')
    dispatchTouch(end.type === 'pointerup' ? 'touchend' : 'touchcancel', target, end)
    if (isGesture) swallowClick()
  }

  window.addEventListener('pointermove', handleMove, options)
  window.addEventListener('pointerup', handleEnd, options)
  window.addEventListener('pointercancel', handleEnd, options)
  window.addEventListener('dragstart', (event) => event.preventDefault(), options)
  dispatchTouch('touchstart', target, start)
}

function handlePointerDown(event: PointerEvent) {
  const target = event.target as Element
  if (event.pointerType !== 'mouse' || event.button !== 0) return
  const isOnScrollBar = target.clientWidth > 0 && event.offsetX > target.clientWidth
  if (!isOnScrollBar && !target.closest('input, textarea, select, [contenteditable], .select-text'))
    followDrag(event, target)
}

let wasButtonPressed = false

/** A double click on a button would select the page or dialog that its first click has opened. */
function handleMouseDown(event: MouseEvent) {
  if (event.detail < 2) wasButtonPressed = (event.target as Element).closest('button, a, [role=button]') !== null
  else if (wasButtonPressed) event.preventDefault()
}

let wheelDistance = 0

/** One option for each notch of a wheel; a touchpad's small steps add up. */
function turnPicker(column: Element, event: WheelEvent) {
  event.preventDefault()
  wheelDistance += event.deltaY
  if (Math.abs(wheelDistance) < PICKER_STEP) return
  const chosen = column.querySelector('.van-picker-column__item--selected')
  const next = wheelDistance > 0 ? chosen?.nextElementSibling : chosen?.previousElementSibling
  wheelDistance = 0
  if (next instanceof HTMLElement) next.click()
}

function handleWheel(event: WheelEvent) {
  if (event.ctrlKey || Math.abs(event.deltaX) >= Math.abs(event.deltaY)) return
  const column = (event.target as Element).closest('.van-picker-column')
  if (column) return turnPicker(column, event)
  const row = [...ancestors(event.target as Element)].find(
    (node) => node.clientHeight <= MAX_ROW_HEIGHT && isScroller(node, 'x'),
  )
  if (!row) return
  const before = row.scrollLeft
  row.scrollBy({ left: event.deltaY, behavior: 'instant' })
  if (row.scrollLeft !== before) event.preventDefault()
}

window.addEventListener('pointerdown', handlePointerDown, { capture: true })
window.addEventListener('mousedown', handleMouseDown, { capture: true })
window.addEventListener('wheel', handleWheel, { passive: false })
