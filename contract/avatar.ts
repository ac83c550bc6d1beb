import { body, data, endpoint, publicFile, type Envelope } from './endpoint'
import { text } from './fields'

export default {
  'GET /userFile/:userCode/icon/icon.png': publicFile({ userCode: text() }),
  /** Takes the picture as base64 text; yields the avatar's new address. */
  'POST /user/setUserSocialIcon': endpoint({ icon: text(1024 ** 2) }, data<string>(), { maxBytes: 1024 ** 2 }),
  'GET /api/Dressing/GetUserAvatarFrame': endpoint({ userCode: text() }, body<Envelope<void> & { imageUrl: string }>()),
}
