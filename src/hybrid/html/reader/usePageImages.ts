import { shallowReactive } from 'vue'
import { pageImageAddress, type Book } from './book'
import { isFarFrom, neighboursOf } from './pageWindow'

export interface PageImage {
  /** Differs for each attempt, so that a retry gets a new element. */
  key: number
  src: string
  priority: 'high' | 'auto'
  state: 'loading' | 'loaded' | 'failed'
  settled: Promise<void>
  settle: (state: 'loaded' | 'failed') => void
}

/** The pages that exist in the document. The view draws one image for each, which starts its request. */
export function usePageImages(book: Book) {
  const images = shallowReactive(new Map<number, PageImage>())
  let attempts = 0
  let latestCall = 0

  function createImage(pageIndex: number, priority: PageImage['priority']) {
    let resolve: () => void
    const image: PageImage = shallowReactive({
      key: (attempts += 1),
      src: pageImageAddress(book.id, pageIndex),
      priority,
      state: book.isOnline ? 'loading' : 'loaded',
      settled: book.isOnline ? new Promise<void>((done) => (resolve = done)) : Promise.resolve(),
      settle(state) {
        image.state = state
        resolve()
      },
    })
    return image
  }

  /** Resolves once the image has loaded or failed; one that failed before is asked for again. */
  function ensureImageLoaded(pageIndex: number, priority: PageImage['priority'] = 'high') {
    if ((images.get(pageIndex)?.state ?? 'failed') === 'failed') images.set(pageIndex, createImage(pageIndex, priority))
    return images.get(pageIndex)!.settled
  }

  /** Two neighbours at a time, so that a page that is asked for meanwhile waits for no more than these. */
  async function loadAround(centre: number) {
    const call = (latestCall += 1)
    const neighbours = neighboursOf(centre, book.totalPages).values()
    async function loadNeighbours() {
      for (const index of neighbours) {
        if (call !== latestCall) return
        await ensureImageLoaded(index, 'auto')
      }
    }
    await ensureImageLoaded(centre)
    void loadNeighbours()
    void loadNeighbours()
  }

  function evictFarPages(centre: number) {
    for (const [index, { state }] of images) if (isFarFrom(centre, index) && state !== 'loading') images.delete(index)
  }

  return { images, ensureImageLoaded, loadAround, evictFarPages }
}

export type PageImages = ReturnType<typeof usePageImages>
