/*
 * Serves drawn artwork, the demo videos and converted uploads, and takes in new files. What can't
 * be found ends in `notFound`, and an unsuitable upload in `refuse`, before anything is kept.
 */
import contract, { MAX_PICTURE_BYTES } from '@contract/uploads'
import { file, implement, notFound, ok, refuse } from '../../kernel/endpoint'
import { senderOf } from '../../kernel/routing'
import { keepFile } from '../../kernel/uploads'
import { drawArtwork } from '../../media/pictures/artwork'
import { drawingFile } from '../../media/pictures/raster'
import { seedVideos } from '../../media/seedVideos'
import { convertedFile } from './videos'

export default implement(contract, {
  'GET /static/artwork/:name': async ({ fields, request, reply }) => {
    const picture = await drawingFile(senderOf(request), drawArtwork(fields.name) ?? notFound())
    // Set only after the drawing has succeeded.
    reply.header('cache-control', 'public, max-age=86400')
    return picture
  },
  'GET /static/videos/:name': ({ fields }) => {
    // The slash makes the whole name count: `a.mp4` doesn't match an address that ends in
    // `/ba.mp4`.
    const { path } = seedVideos.find(({ address }) => address.endsWith(`/${fields.name}`)) ?? notFound()
    return file('video/mp4', { path })
  },
  'GET /uploads/:id/:format/:name': ({ fields, reply }) => {
    const converted = convertedFile(fields.id, fields.format, fields.name)
    // A browser won't ask again for a year, so what an address yields must not change.
    reply.header('cache-control', 'private, max-age=31536000, immutable')
    return converted
  },
  'POST /UploadFile': ({ fields, files: [upload], user }) => {
    // Accepts the boolean as well as the text of a form field.
    const isVideo = String(fields.isVideo) === 'true'
    // A missing file is refused here too, so `upload` exists from here on.
    if (!upload?.type.startsWith(isVideo ? 'video/' : 'image/'))
      refuse(isVideo ? '请选择视频文件' : '请选择图片文件', 202)
    if (!isVideo && upload.size > MAX_PICTURE_BYTES) refuse('图片不能超过30MB', 202)
    return ok(keepFile(upload, user.userCode, fields.size))
  },
})
