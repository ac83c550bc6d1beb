/*
 * Answers requests about a user's own profile, other people's profiles and the history of visits,
 * and joins them with the dictionary, level and desktop sign-in endpoints into one list. The
 * nickname is stored with the account and the other details in the profile, so saving the form
 * writes to both. Handlers check their input before they write and refuse with a message for the
 * user.
 */
import { isDeepStrictEqual } from 'node:util'
import { eq } from 'drizzle-orm'
import contract from '@contract/profile'
import { accountOf, findAccount, ownerOfPhone, updateAccount } from '../../kernel/accounts'
import { columnsOf, writeIfPossible } from '../../kernel/database'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { accounts } from '../../kernel/tables'
import { defineTestSetter } from '../../kernel/testControls'
import { deleteUpload, keepFile } from '../../kernel/uploads'
import { hasProof } from '../account/proofs'
import { iconOf, renewDrawnAvatar } from '../avatar/avatars'
import { sendSystemMessage } from '../notices/systemMessages'
import desktopSignInEndpoints from './desktopSignIn'
import dictionaryEndpoints from './dictionaryEndpoints'
import { deleteFootprint, listFootprints, recordFootprint } from './footprints'
import { levelEndpoints, recordVisit } from './level'
import {
  isBirthday,
  foundProfileOf,
  isNicknameTaken,
  ownProfileOf,
  profileOf,
  publicProfileOf,
  updateProfile,
} from './profiles'
import { profiles } from './tables'
import { suggestTeachers } from './teacherSuggestions'

defineTestSetter('profileStatus', (userCode, status) => updateProfile(userCode, { status: String(status) }))

/**
 * Recording and listing both translate the type code through this table, so they agree on the
 * stored kind.
 */
const footprintKinds = { 1: 'course', 2: 'user' } as const

/** The sections of the click log; an id is a place in this list. */
const sections = ['推荐', '探索', '学习', '消息', '我的', '精选', '课程', '活动', '考试', '刷题']

const profileEndpoints = implement(contract, {
  'POST /userSocialInfoController/getUserSocialInfo': async ({ user }) => {
    // Loading one's own profile is what marks today as active, and active days count towards the
    // level.
    writeIfPossible(() => recordVisit(user.userCode))
    return ok(ownProfileOf(user))
  },
  'POST /userSocialInfoController/getOtherUserSocialInfoTwo': ({
    fields: { otherUserCode: wanted },
    user,
    request,
  }) => {
    // The wanted text may be an account code, a phone number or a nickname. Proof for that number
    // lets someone who isn't signed in search too.
    const isOwnNumber = hasProof(request, wanted, '3')
    if (!user && !isOwnNumber) refuse('请先验证手机号', 202)
    // A cancelled account is found by its code: comments and chats still lead to it.
    const account = user && accountOf(wanted)
    // Only a signed-in user gets this far by code, and a matching code wins over an equal
    // nickname.
    if (account) return ok(publicProfileOf(account, user.userCode))
    // The owner of a phone number is looked up only with proof. Otherwise the text is tried as a
    // nickname, unless it is empty, which leads straight to the refusal.
    const found = (isOwnNumber && ownerOfPhone(wanted)) || (wanted && findAccount(eq(accounts.nickname, wanted)))
    return ok(foundProfileOf(found || refuse('未找到用户信息', 202)))
  },
  'POST /api/CertifiedController/teacherRecommendList': ({ fields, user }) =>
    ok({ list: suggestTeachers(user.userCode, fields.backNub) }),
  'POST /user/checkUserNickname': ({ fields, user }) =>
    isNicknameTaken(fields.nickname, user) ? refuse('昵称重复', 202) : ok(),
  'POST /user/setUserSocialInfo': ({ fields: { nickname, ...details }, user }) => {
    // Both checks come before the first write, so a refused form changes neither the account nor
    // the profile.
    if (isNicknameTaken(nickname, user)) refuse('昵称重复')
    if (!isBirthday(details.birthday)) refuse('请选择正确的出生年月日')
    // Taken before the writes, because the comparison below needs the old details.
    const before = profileOf(user.userCode)
    const isRenamed = nickname !== user.nickname
    updateAccount(user.userCode, { nickname })
    if (isRenamed) renewDrawnAvatar(user.userCode)
    updateProfile(user.userCode, columnsOf(profiles, details))
    // Compares contents, not object identity, so saving an unchanged form sends no message.
    if (isRenamed || !isDeepStrictEqual(before, profileOf(user.userCode)))
      sendSystemMessage(user.userCode, 'profileChanged')
    // Read after the renewal, so a renamed user gets the current picture.
    return ok({ icon: iconOf(user.userCode) })
  },
  'POST /user/UpdateUserBackgroundImg': ({ files: [picture], user }) => {
    // A request without a file is refused here as well, since the optional chain then yields
    // undefined.
    if (!picture?.type.startsWith('image/')) refuse('请选择图片文件', 202)
    // The profile still names the old picture at this point; after the update its address would be
    // lost.
    deleteUpload(profileOf(user.userCode).wallpaper)
    const wallpaper = keepFile(picture, user.userCode)
    updateProfile(user.userCode, { wallpaper })
    return ok(wallpaper)
  },
  'POST /userSocialInfoController/updateUserIP': ({ fields, user }) => {
    updateProfile(user.userCode, { ipRegion: fields.ipAddress })
    return ok()
  },
  'GET /json/': () => ({ status: 'success', country: '中国', regionName: '湖北' }),

  'POST /addLookHistory': ({ fields, user }) => {
    // An app that was open overnight asks for no profile before it plays a course.
    recordVisit(user.userCode)
    recordFootprint(user.userCode, footprintKinds[fields.type], fields.value)
    return ok()
  },
  'POST /listLookHistory': ({ fields: { type, page, size }, user }) =>
    ok(listFootprints(user.userCode, footprintKinds[type], page, size)),
  'POST /deleteLookHistory': ({ fields, user }) => {
    deleteFootprint(user.userCode, fields.id)
    return ok()
  },

  'POST /userSocialInfoController/logUserClick': () => ok(),
  'GET /userSocialInfoController/GetparentID': ({ fields }) => {
    // 推荐 gives 1 and 刷题 10. An unknown name gives -1 + 1 = 0, which turns into an empty list
    // below.
    const parentID = sections.indexOf(fields.remark) + 1
    return ok(parentID ? [{ parentID }] : [])
  },
})

export default [...profileEndpoints, ...dictionaryEndpoints, ...levelEndpoints, ...desktopSignInEndpoints]
