/*
 * Builds the reader for one book and shares it with the component tree. The address names the
 * book, and the host's handshake supplies the token for the server calls and the user code that
 * separates stored data. The stored maps come first because sync, annotations and progress all
 * work on them; navigation then feeds each page turn to both progress and sync.
 */
import { inject, provide, ref, type InjectionKey } from 'vue'
import type { HostHandshake } from '@/hybrid/bridge/messages'
import { showModal } from '@/shell/feedback'
import { getUrlParams } from './address'
import { createAnnotations } from './annotations'
import { createReaderApi } from './api'
import { bookOf } from './book'
import type { Mode } from './gestures'
import { setCurrentBook } from './library'
import { createProgress } from './progress'
import { openStoredMaps } from './storedMaps'
import { createSync } from './sync'
import { useDrawing } from './useDrawing'
import { useMenus } from './useMenus'
import { useNavigation } from './useNavigation'
import { usePageImages } from './usePageImages'
import { useStage } from './useStage'
import { useSync } from './useSync'

export const showAlert = (content: string) => showModal({ content, showCancel: false })

/** For a bookmark that the server refused. */
export const refusalText = (reason: string) => `书签只保存在本机：${reason}`

function openBook({ token, userCode = '' }: HostHandshake) {
  const urlParams = getUrlParams(window.location.search)
  const book = bookOf(urlParams)
  const maps = openStoredMaps(userCode)
  const sync = createSync(maps, createReaderApi(token), (reason) => showAlert(refusalText(reason)))
  setCurrentBook(maps, sync, book)
  document.title = book.title

  // Annotations may fail to save many times while storage is full, but the alert appears once per
  // opened book.
  let hasWarned = false
  const annotations = createAnnotations(book.id, maps, () => {
    if (!hasWarned) void showAlert('存储空间已满，标注未能保存。请先清除不再需要的标注。')
    hasWarned = true
  })

  const mode = ref<Mode>('read')
  const pages = usePageImages(book)
  const progress = createProgress(book, userCode, maps)
  const synced = useSync(book, maps, sync)
  // Runs only when the page really changes, so showing the first page at opening overwrites no
  // saved progress.
  const navigation = useNavigation(book, pages, (pageIndex) => {
    progress.saveProgress(pageIndex)
    synced.sendProgress(pageIndex)
  })

  // The progress at opening is a promise, and its local copy is read right here, before a turn can
  // replace it.
  return {
    book,
    maps,
    mode,
    pages,
    navigation,
    synced,
    annotations,
    progressAtOpening: progress.getProgress(),
    stage: useStage(mode, urlParams.useNativeNav),
    drawing: useDrawing(navigation.currentPage, annotations),
    menus: useMenus(mode),
  }
}

const readerKey: InjectionKey<ReturnType<typeof openBook>> = Symbol('reader')

/** Opens the book that the address names, for the component and all within it. */
export function provideReader(session: HostHandshake) {
  // Must run during the component's setup, as Vue's provide needs the current instance.
  const reader = openBook(session)
  provide(readerKey, reader)
  return reader
}

/**
 * Works only below the providing component, which has to use the returned reader itself because
 * inject looks at its ancestors. Elsewhere the result is undefined despite the type.
 */
export const useReader = () => inject(readerKey)!
