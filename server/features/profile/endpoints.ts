import { eq, or } from 'drizzle-orm'
import contract from '@contract/profile'
import { findAccount, iconOf } from '../../kernel/accounts'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { accounts } from '../../kernel/tables'
import { hasProof } from '../account/proofs'
import { countFans, relationStatusOf } from '../follows/graph'
import dictionaryEndpoints from './dictionaryEndpoints'
import { recordFootprint } from './footprints'
import { levelEndpoints, recordVisit } from './level'

/** The sections of the click log; an id is a place in this list. */
const sections = ['推荐', '探索', '学习', '消息', '我的', '精选', '课程', '活动', '考试', '刷题']

const profileEndpoints = implement(contract, {
  'POST /userSocialInfoController/getUserSocialInfo': ({ user }) => {
    const { userCode, nickname, phoneNumber, phoneChangeTime, email, isVip, identity } = user
    recordVisit(userCode)
    return ok({
      userCode,
      nickname,
      phoneNumber,
      phoneChangeTime,
      email,
      isVip,
      icon: iconOf(userCode),
      isSchoolAdmin: identity,
    })
  },
  'POST /userSocialInfoController/getOtherUserSocialInfoTwo': ({
    fields: { otherUserCode: wanted },
    user,
    request,
  }) => {
    if (!user && !hasProof(request, wanted, '3')) refuse('请先验证手机号', 202)
    const account =
      wanted &&
      (findAccount(or(eq(accounts.userCode, wanted), eq(accounts.phoneNumber, wanted))) ??
        findAccount(eq(accounts.nickname, wanted)))
    const { userCode, nickname, identity } = account || refuse('未找到用户信息', 202)
    return ok({
      auserCode: userCode,
      nickName: nickname,
      icon: iconOf(userCode),
      isSchoolAdminValue: identity,
      sex: '',
      introduce: '',
      relationStatus: user ? relationStatusOf(user.userCode, userCode) : '-1',
      followeeUserCodeCount: countFans(userCode),
    })
  },
  'POST /addLookHistory': ({ fields, user }) => {
    recordFootprint(user.userCode, fields.type === '1' ? 'course' : 'user', fields.value)
    return ok()
  },

  'POST /userSocialInfoController/logUserClick': () => ok(),
  'GET /userSocialInfoController/GetparentID': ({ fields }) => {
    const parentID = sections.indexOf(fields.remark) + 1
    return ok(parentID ? [{ parentID }] : [])
  },
})

export default [...profileEndpoints, ...dictionaryEndpoints, ...levelEndpoints]
