import { body, endpoint, publicFile, type Envelope } from './endpoint'
import { text } from './fields'

export default {
  'GET /userFile/:userCode/icon/icon.png': publicFile({ userCode: text() }),
  'GET /api/Dressing/GetUserAvatarFrame': endpoint({ userCode: text() }, body<Envelope<void> & { imageUrl: string }>()),
}
