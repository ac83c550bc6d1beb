import * as v from 'valibot'
import { body, endpoint, type FileBody } from './endpoint'
import { list, optionalText, text } from './fields'

const MAX_TEXT = 20_000

const part = v.object({ type: text(), text: optionalText(MAX_TEXT) })
const message = v.object({ role: text(), content: v.union([text(MAX_TEXT), list(part, 8)]) })

/** A question may hold a picture as a data address. */
const ask = endpoint({ messages: v.optional(list(message, 500), []) }, body<FileBody>(), {
  open: true,
  maxBytes: 4 * 1024 * 1024,
})

/** Stands in for a language-model server, which knows no sessions. */
export default {
  'GET /api/tags': endpoint({}, body<{ models: { name: string }[] }>(), { open: true }),
  'POST /api/chat': ask,
  'POST /api/generate': ask,
}
