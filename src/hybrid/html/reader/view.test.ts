/*
 * Checks the reader's view logic without mounting a component. Geometry is tested with plain
 * numbers, gestures with hand-made pointer events that carry their own times, and navigation with
 * a real image store whose images load when a test settles them. No test waits for a real gesture
 * or download, so the order of the calls in a test is the timing being tested.
 */
import { describe, expect, test, vi } from 'vitest'
import { bookOf, pageImageAddress } from './book'
import { availableSize, calculateInitialScale, clampPan, zoomBounds } from './geometry'
import { createGestures, type Mode } from './gestures'
import { useNavigation } from './useNavigation'
import { usePageImages, type PageImages } from './usePageImages'

describe('geometry', () => {
  const phone = { width: 390, height: 844 }

  test('fit and zoom bounds', () => {
    const fit = calculateInitialScale(phone)
    const { min, max } = zoomBounds(availableSize(phone, { top: 0, bottom: 0 }, true), fit)
    // The bounds follow from the fit: 0.9 × 0.4247 gives 0.3822 and 3 × 0.4247 gives 1.2740.
    expect([fit, min, max].map((scale) => scale.toFixed(4))).toEqual(['0.4247', '0.3822', '1.2740'])
  })

  test("below zoom 1 the page's edge can be brought to the screen's edge", () => {
    const { x, y } = clampPan({ x: 9999, y: 9999 }, 0.6, phone, 'edge')
    // The pan is clamped to x = 125, since 195 + (125 - 450) × 0.6 = 0 puts the edge exactly on
    // the screen's left side.
    expect(phone.width / 2 + (x - 450) * 0.6).toBeCloseTo(0)
    expect(y).toBe(0)
  })
})

describe('gestures', () => {
  function setUp(mode: Mode, isZoomedIn = false) {
    const actions = {
      turnBy: vi.fn(),
      panBy: vi.fn(),
      startZoom: vi.fn(),
      zoomBy: vi.fn(),
      startDrawing: vi.fn(),
      draw: vi.fn(),
      stopDrawing: vi.fn(),
      cancelDrawing: vi.fn(),
    }
    // The mode and the zoom state are passed as functions, so the gestures ask for them instead of
    // holding a copy.
    const gestures = createGestures({ mode: () => mode, isZoomedIn: () => isZoomedIn, ...actions })
    function drag(dx: number, duration: number, time = 0) {
      gestures.down({ id: 1, x: 100, y: 100, time })
      const end = { id: 1, x: 100 + dx, y: 100, time: time + duration }
      gestures.move(end)
      gestures.up(end)
    }
    return { ...actions, gestures, drag }
  }

  // Distance or speed is enough, within limits: 40 px counts although it is slow, 10 px in 50 ms
  // counts at 0.2 px/ms, 14 px in 200 ms is both short and slow, and 5 px is too short at whatever
  // speed.
  test.each([
    [-40, 500, [1]],
    [40, 500, [-1]],
    [-10, 50, [1]],
    [-14, 200, []],
    [-5, 1, []],
  ])('a swipe of %i px in %i ms turns by %j', (dx, duration, steps) => {
    const { drag, turnBy } = setUp('read')
    drag(dx, duration)
    expect(turnBy.mock.calls.flat()).toEqual(steps)
  })

  test('swipes turn at most once in 450 ms', () => {
    const { drag, turnBy } = setUp('read')
    // The drag at 449 is dropped and must not restart the interval, or the one at 450 would be
    // dropped as well.
    for (const time of [0, 449, 450]) drag(-40, 10, time)
    expect(turnBy).toHaveBeenCalledTimes(2)
  })

  // The drag of 40 px in 50 ms would turn the page in read mode without zoom, so each row shows
  // what the mode or the zoom changes. Only `move` pans a page that is not zoomed in.
  test.each<[Mode, boolean, number]>([
    ['read', true, 1],
    ['move', false, 1],
    ['bookmark', true, 1],
    ['bookmark', false, 0],
    ['draw', true, 0],
  ])('in %s mode, zoomed in %s, a drag pans %i times and never turns', (mode, isZoomedIn, pans) => {
    const { drag, turnBy, panBy } = setUp(mode, isZoomedIn)
    drag(-40, 50)
    expect([turnBy.mock.calls.length, panBy.mock.calls.length]).toEqual([0, pans])
  })

  test.each([
    [3, 0],
    [30, 1],
  ])('a second finger keeps a stroke of %i px %i times', (length, times) => {
    const { gestures, stopDrawing, cancelDrawing } = setUp('draw')
    gestures.down({ id: 1, x: 100, y: 100, time: 0 })
    gestures.move({ id: 1, x: 100 + length, y: 100, time: 10 })
    gestures.down({ id: 2, x: 200, y: 100, time: 20 })
    // Exactly one of the two is called: a stroke of 3 px is thrown away as the start of a pinch,
    // one of 30 px is finished and kept.
    expect([stopDrawing, cancelDrawing].map(({ mock }) => mock.calls.length)).toEqual([times, 1 - times])
  })

  test('two fingers zoom and move the page; drawing resumes 120 ms after the last finger', () => {
    const { gestures, drag, zoomBy, startDrawing, draw } = setUp('draw')
    gestures.down({ id: 1, x: 100, y: 100, time: 0 })
    gestures.down({ id: 2, x: 200, y: 100, time: 10 })
    gestures.move({ id: 2, x: 300, y: 100, time: 20 })
    // The fingers' distance grows from 100 to 200 px, hence the factor 2, and their midpoint moves
    // from x = 150 to 200.
    expect(zoomBy).toHaveBeenCalledWith(2, { x: 150, y: 100 }, { x: 200, y: 100 })
    gestures.up({ id: 2, x: 300, y: 100, time: 30 })
    // The finger left over from the pinch moves 50 px, which must not leave a line.
    gestures.move({ id: 1, x: 150, y: 100, time: 500 })
    gestures.up({ id: 1, x: 150, y: 100, time: 600 })
    // The last finger left at 600, so this drag comes 119 ms later and the next one 120 ms later.
    // The two starts counted at the end are the first finger's and that of the drag at 720.
    drag(40, 0, 719)
    expect(draw).not.toHaveBeenCalled()
    drag(40, 0, 720)
    expect(startDrawing).toHaveBeenCalledTimes(2)
  })
})

describe('navigation', () => {
  // A timer callback runs after all promise callbacks already due, so pending loading steps are
  // through when this resolves.
  const settled = () => new Promise((resolve) => setTimeout(resolve))
  const loadingPages = (images: PageImages['images']) =>
    [...images].filter(([, { state }]) => state === 'loading').map(([index]) => index)

  function setUp() {
    const book = bookOf({ fileId: '7', totalPages: 30, useNativeNav: true })
    const pages = usePageImages(book)
    const onTurn = vi.fn()
    // Settles the images present at the time of the call; those requested later keep loading.
    const finishLoading = () => pages.images.forEach((image) => image.settle('loaded'))
    return { images: pages.images, onTurn, finishLoading, ...useNavigation(book, pages, onTurn) }
  }

  test('a jump shows its page before it asks for neighbours, which come two at a time', async () => {
    const { images, jumpToPage, currentPage, notice } = setUp()
    const jump = jumpToPage('21.9')
    // '21.9' is cut to page 21, index 20. The old page stays current until that image is there.
    expect([currentPage.value, notice.value?.message, loadingPages(images)]).toEqual([0, '跳转到第21页', [0, 20]])
    images.get(20)!.settle('loaded')
    await jump
    await settled()
    expect([currentPage.value, loadingPages(images)]).toEqual([20, [0, 21, 19]])
    images.get(21)!.settle('loaded')
    await settled()
    // As soon as 21 is loaded, 22 takes its place beside 19. Page 0 was requested at the start and
    // is still open, so it stays in the list.
    expect(loadingPages(images)).toEqual([0, 19, 22])
  })

  test('a cancelled jump stays on its page, also once the other one has come', async () => {
    const { images, jumpToPage, currentPage, notice, finishLoading } = setUp()
    finishLoading()
    const jump = jumpToPage(21)
    notice.value!.cancel!()
    expect(notice.value).toBeUndefined()
    // The image arrives after the cancellation, when a jump that was merely waiting for it would
    // still turn the page.
    images.get(20)!.settle('loaded')
    await jump
    expect(currentPage.value).toBe(0)
  })

  test('a bookmark beyond the end leads to the last page, and wins over an earlier jump', async () => {
    const { jumpToPage, gotoBookmark, finishLoading, onTurn } = setUp()
    const jumps = [jumpToPage(15), gotoBookmark(99)]
    finishLoading()
    await Promise.all(jumps)
    // Both images are loaded, yet only the later request turns the page; 99 is limited to 29, the
    // last index of 30 pages.
    expect(onTurn.mock.calls).toEqual([[29]])
  })

  test('a failed image is asked for again at the next turn', async () => {
    const { images, turnBy, finishLoading } = setUp()
    finishLoading()
    await settled()
    images.get(1)!.settle('failed')
    turnBy(1)
    expect(images.get(1)!.state).toBe('loading')
  })

  test("a book's id cannot change the path", () => {
    // The slash and the question mark are escaped, so the id stays one path segment. Index 0 is
    // the file 1.svg.
    expect(pageImageAddress('../a?b', 0)).toContain('/artFile/Books/..%2Fa%3Fb/1.svg')
  })
})
