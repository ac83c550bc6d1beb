/*
 * Keeps a book's marks in two forms: shapes for display, grouped by page, and records for storage.
 * Pages are read from a snapshot taken at creation, while each save edits the maps that `update`
 * passes in. Records not yet stored wait in `unsaved`, and every save tries them again.
 */
import { shallowReactive } from 'vue'
import type { Shape } from './drawingTools'
import { shapeOf, toMarkup } from './markup'
import { listIn, type ReaderAnnotation, type StoredMaps } from './storedMaps'

interface Mark {
  record: ReaderAnnotation
  shape: Shape
}

/** The marks of one book. One that storage refuses stays on its page, and is saved with the next change that fits. */
export function createAnnotations(bookId: string, maps: StoredMaps, onStorageFull: () => void) {
  const storedPages = maps.read('annotations')[bookId]
  const marksByPage = new Map<number, Mark[]>()
  let unsaved: ReaderAnnotation[] = []

  /** A page's records are rebuilt when it is first needed. */
  function marksOn(pageIndex: number) {
    if (!marksByPage.has(pageIndex)) {
      const marks = listIn(storedPages?.[pageIndex]).flatMap((record) => {
        const shape = shapeOf(record)
        // A record without a shape is left out of the display only.
        return shape ? [{ record, shape }] : []
      })
      marksByPage.set(pageIndex, shallowReactive(marks))
    }
    return marksByPage.get(pageIndex)!
  }

  function save(change?: (pages: Record<number, ReaderAnnotation[]>) => unknown) {
    const isSaved = maps.update('annotations', (annotations) => {
      const pages = (annotations[bookId] = { ...annotations[bookId] })
      change?.(pages)
      // Runs after `change`, so waiting records are appended to the page as the change left it.
      for (const record of unsaved) pages[record.pageIndex!] = [...listIn(pages[record.pageIndex!]), record]
    })
    if (isSaved) unsaved = []
    else onStorageFull()
  }

  function add(pageIndex: number, shape: Shape) {
    const timestamp = Date.now()
    const outerHTML = toMarkup(shape)
    const record = { id: timestamp + Math.random(), timestamp, pageIndex, bookId, type: shape.tag, outerHTML }
    marksOn(pageIndex).push({ record, shape })
    unsaved.push(record)
    save()
  }

  /** Removes the last mark's record alone: those that could not be shown stay stored. */
  function undoLastAction(pageIndex: number) {
    const record = marksOn(pageIndex).pop()?.record
    if (!record) return
    // Has to happen before `save`, which would otherwise store the undone record again.
    unsaved = unsaved.filter((one) => one !== record)
    save((pages) => {
      const records = listIn(pages[pageIndex])
      // Compares contents, not identity, and takes the last match. A record that was never stored
      // gives -1, and nothing is removed.
      const position = records.map((one) => JSON.stringify(one)).lastIndexOf(JSON.stringify(record))
      if (position >= 0) records.splice(position, 1)
    })
  }

  function clearPageDrawing(pageIndex: number) {
    // Empties the array in place, because callers may hold the one `marksOn` returned.
    marksOn(pageIndex).length = 0
    unsaved = unsaved.filter((record) => record.pageIndex !== pageIndex)
    // Unlike undo, this also deletes the page's records that could not be shown.
    save((pages) => delete pages[pageIndex])
  }

  return { marksOn, add, undoLastAction, clearPageDrawing }
}

export type Annotations = ReturnType<typeof createAnnotations>
