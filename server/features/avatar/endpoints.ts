/*
 * Serves a user's picture and takes a new one. avatarOf picks the picture and leaves loading it to
 * the caller, so the GET route can compare a hash of its source with the browser's copy and skip
 * the loading. The upload route checks the file before saveAvatar replaces the old one, then
 * returns the address to show.
 */
import { hash } from 'node:crypto'
import contract from '@contract/avatar'
import { accountOf } from '../../kernel/accounts'
import { file, implement, ok, refuse } from '../../kernel/endpoint'
import { senderOf } from '../../kernel/routing'
import { serveUpload, withFiles } from '../../kernel/uploads'
import { avatarPicture } from '../../media/pictures/avatar'
import { drawingFile } from '../../media/pictures/raster'
import { avatarFrameOf } from '../points/dressing'
import { seedFaceOf } from '../profile/seedProfiles'
import { iconOf, saveAvatar, uploadedAvatarOf } from './avatars'

/** The uploaded picture, else a drawn one. Its `source` changes whenever the picture does. */
function avatarOf(userCode: string, sender: string) {
  const address = uploadedAvatarOf(userCode)
  if (address) return { source: address, load: () => serveUpload(address) }
  const account = accountOf(userCode)
  // A cancelled account loses its seed face and falls through to the picture drawn from the code
  // and nickname.
  const face = !account?.cancelled && seedFaceOf(userCode)
  if (face) return { source: face, load: () => drawingFile(sender, face) }
  const initial = avatarPicture(userCode, account?.nickname)
  return { source: initial, load: () => file('image/svg+xml', initial) }
}

export default implement(contract, {
  'GET /userFile/:userCode/icon/icon.png': async ({ fields: { userCode }, request, reply }) => {
    // The address stays when the picture changes, so a browser must ask again before it uses its copy.
    reply.header('cache-control', 'no-cache')
    const { source, load } = avatarOf(userCode, senderOf(request))
    const etag = `"${hash('sha1', source, 'base64url')}"`
    reply.header('etag', etag)
    if (request.headers['if-none-match'] !== etag) return load()
    // The body stays empty: with 304 the browser shows the copy it holds.
    reply.status(304)
    return file('image/png', '')
  },
  'POST /user/setUserSocialIcon': async ({ fields, user: { userCode } }) => {
    await withFiles(userCode, [Buffer.from(fields.icon, 'base64')], ([picture]) => {
      // Must come before saveAvatar, which starts by deleting the earlier upload. An absent file
      // is refused here too.
      if (!picture?.type.startsWith('image/')) refuse('请选择图片文件')
      saveAvatar(userCode, picture)
    })
    return ok(iconOf(userCode))
  },
  'GET /api/Dressing/GetUserAvatarFrame': ({ fields }) => ({ ...ok(), imageUrl: avatarFrameOf(fields.userCode) }),
})
