/*
 * Opens the reader with a book's id, then without one.
 */
import type { Visits } from '../routes'

export default {
  'page_tools/pages/books/reader': [{ query: { id: 1 } }, {}],
} satisfies Visits
