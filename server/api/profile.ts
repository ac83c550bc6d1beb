/*
 * Serves what users see of themselves and of others: profile data, avatar, frame, identity and
 * level. Profiles refer to the avatar by an address built from the user code, and the avatar route
 * answers it with the stored picture or a drawn one.
 */
import { accountOf, findAccount } from '../kernel/accounts'
import { file, ok, open, refuse, text, type Endpoints } from '../kernel/endpoint'
import { isProved } from '../kernel/smsCodes'
import { perUser } from '../kernel/state'
import { avatarPicture } from '../pictures/avatar'

/**
 * Undefined stands for no picture of one's own, in which case the avatar is drawn from the code
 * and nickname.
 */
const pictures = perUser<{ type: string; data: Buffer } | undefined>('avatar', () => undefined)
const frame = perUser('avatarFrame', () => '')
const creatorState = perUser('isUserCertified', () => 0)

export default {
  'POST /userSocialInfoController/getUserSocialInfo': ({ user }) => {
    // Fields are picked one by one, so that others on the account, such as the password hash, stay
    // out of the answer.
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
  /** By user code, phone number or name. Without a session, only the owner of the number may look. */
  'POST /userSocialInfoController/getOtherUserSocialInfoTwo': open(({ fields, user }) => {
    const wanted = text(fields.otherUserCode)
    // Proofs are kept by phone number, so without a session a user code or a name does not get
    // past this line.
    if (!user && !isProved(wanted, '3')) return refuse('请先验证手机号', 202)
    // The whole value has to match; part of a name finds nobody.
    const account = findAccount((one) => [one.userCode, one.phoneNumber, one.nickname].includes(wanted))
    if (!account) return refuse('未找到用户信息', 202)
    const { userCode, nickname, identity } = account
    return ok({
      auserCode: userCode,
      nickName: nickname,
      icon: `/userFile/${userCode}/icon/icon.png`,
      isSchoolAdminValue: identity,
      sex: '',
      introduce: '',
    })
  }),
  'GET /userFile/:userCode/icon/icon.png': open(({ params }) => {
    const userCode = params.userCode ?? ''
    const picture = pictures.of(userCode)
    return picture
      ? file(picture.type, picture.data)
      : file('image/svg+xml', avatarPicture(userCode, accountOf(userCode)?.nickname))
  }),
  'GET /api/Dressing/GetUserAvatarFrame': ({ query }) => ({
    code: 200,
    message: '操作成功',
    imageUrl: frame.of(query.userCode ?? ''),
  }),
  'POST /mangerTool/myIdentity': ({ user }) => ok(user.identity),
  'POST /mangerTool/isUserCertified': ({ user }) => ok(creatorState.of(user.userCode)),
  'GET /LevelController/GetUserLevelInfo': () => ok({ level: 1 }),
} satisfies Endpoints
