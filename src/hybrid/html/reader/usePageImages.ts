import { shallowReactive } from 'vue'
import { pageImageAddress, type Book } from './book'
import { isFarFrom, pagesAround } from './pageWindow'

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

  const loadAround = (centre: number) =>
    Promise.all(
      pagesAround(centre, book.totalPages).map((index) => ensureImageLoaded(index, index === centre ? 'high' : 'auto')),
    )

  function evictFarPages(centre: number) {
    for (const [index, { state }] of images) if (isFarFrom(centre, index) && state !== 'loading') images.delete(index)
  }

  return { images, ensureImageLoaded, loadAround, evictFarPages }
}

export type PageImages = ReturnType<typeof usePageImages>
