import { accountOf } from '../kernel/accounts'
import { file, ok, open, type Endpoints } from '../kernel/endpoint'
import { perUser } from '../kernel/state'
import { avatarPicture } from '../pictures/avatar'

const pictures = perUser<{ type: string, data: Buffer } | undefined>('avatar', () => undefined)
const frame = perUser('avatarFrame', () => '')
const creatorState = perUser('isUserCertified', () => 0)

export default {
  'POST /userSocialInfoController/getUserSocialInfo': ({ user }) => {
    const { userCode, nickname, phoneNumber, phoneChangeTime, email, isVip, identity } = user
    return ok({
      userCode,
nickname,
phoneNumber,
phoneChangeTime,
email,
isVip,
      icon: `/userFile/${userCode}/icon/icon.png`,
      isSchoolAdmin: identity,
    })
  },
  'GET /userFile/:userCode/icon/icon.png': open(({ params }) => {
    const userCode = params.userCode ?? ''
    const picture = pictures.of(userCode)
    return picture ? file(picture.type, picture.data) : file('image/svg+xml', avatarPicture(userCode, accountOf(userCode)?.nickname))
  }),
  'GET /api/Dressing/GetUserAvatarFrame': ({ query }) => ({ code: 200, message: '操作成功', imageUrl: frame.of(query.userCode ?? '') }),
  'POST /mangerTool/myIdentity': ({ user }) => ok(user.identity),
  'POST /mangerTool/isUserCertified': ({ user }) => ok(creatorState.of(user.userCode)),
  'GET /LevelController/GetUserLevelInfo': () => ok({ level: 1 }),
} satisfies Endpoints
