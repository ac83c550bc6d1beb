import * as v from 'valibot'
import { data, endpoint, publicFile } from './endpoint'
import { optionalText, text } from './fields'

export const MAX_PICTURE_BYTES = 30 * 1024 ** 2
export const MAX_VIDEO_BYTES = 2 * 1024 ** 3

export default {
  /** The seeds' pictures and videos. */
  'GET /static/artwork/:name': publicFile({ name: text() }),
  'GET /static/videos/:name': publicFile({ name: text() }),
  /** The files of an uploaded video that has been converted. */
  'GET /uploads/:id/:format/:name': publicFile({ id: text(36), format: text(), name: text() }),
  /** One picture or video; the reply is its path, whose name ends with `size`. `directory` is never used as a path. */
  'POST /UploadFile': endpoint(
    {
      directory: optionalText(200),
      size: v.pipe(optionalText(), v.regex(/^(_\d{1,5}-\d{1,5})?$/)),
      isVideo: v.optional(v.union([v.boolean(), optionalText()])),
    },
    data<string>(),
    { upload: true, maxBytes: MAX_VIDEO_BYTES },
  ),
}
