import contract from '@contract/avatar'
import { accountOf } from '../../kernel/accounts'
import { file, implement, ok, refuse } from '../../kernel/endpoint'
import { serveUpload, uploadAt, withFiles } from '../../kernel/uploads'
import { avatarPicture } from '../../media/pictures/avatar'
import { toJpeg } from '../../media/pictures/raster'
import { avatarFrameOf } from '../points/dressing'
import { seedFaceOf } from '../profile/seedProfiles'
import { iconOf, saveAvatar, uploadedAvatarOf } from './avatars'

async function defaultAvatar(userCode: string) {
  const account = accountOf(userCode)
  const face = !account?.cancelled && seedFaceOf(userCode)
  if (face) return file('image/jpeg', await toJpeg(face))
  return file('image/svg+xml', avatarPicture(userCode, account?.nickname))
}

export default implement(contract, {
  'GET /userFile/:userCode/icon/icon.png': async ({ fields: { userCode }, request, reply }) => {
    // The address stays when the picture changes, so a browser must ask again before it uses its copy.
    reply.header('cache-control', 'no-cache')
    const address = uploadedAvatarOf(userCode)
    if (!address) return defaultAvatar(userCode)
    const etag = `"${address}"`
    reply.header('etag', etag)
    if (request.headers['if-none-match'] !== etag) return serveUpload(address)
    reply.status(304)
    return file(uploadAt(address)!.type, '')
  },
  'POST /user/setUserSocialIcon': async ({ fields, user: { userCode } }) => {
    await withFiles([Buffer.from(fields.icon, 'base64')], ([picture]) => {
      if (!picture?.type.startsWith('image/')) refuse('请选择图片文件')
      saveAvatar(userCode, picture)
    })
    return ok(iconOf(userCode))
  },
  'GET /api/Dressing/GetUserAvatarFrame': ({ fields }) => ({ ...ok(), imageUrl: avatarFrameOf(fields.userCode) }),
})
