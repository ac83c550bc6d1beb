/*
 * Opens the public list with a numeric type and with one that is no number.
 */
import type { Visits } from '../routes'

export default {
  'page_tools/pages/books/public-list': [{ query: { typeId: 1 } }, { query: { typeId: 'x' } }],
} satisfies Visits
