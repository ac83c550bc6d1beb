/*
 * Joins the account endpoints into one list and, on import, registers the test controls that set
 * account columns or read the last code.
 */
import { updateAccount } from '../../kernel/accounts'
import { defineTestGetter, defineTestSetter } from '../../kernel/testControls'
import { lastCode } from './codes'
import email from './email'
import legal from './legal'
import { hashPasswordSync } from './passwords'
import realName from './realName'
import security from './security'
import signIn from './signIn'
import wechat from './wechat'
import wechatStandIn from './wechatStandIn'

const columns = ['nickname', 'phoneNumber', 'phoneChangeTime', 'email', 'identity', 'isVip', 'wechat']
const aliases = { nickName: 'nickname', isSchoolAdmin: 'identity' }

// Two names differ from their column: nickName writes nickname, and isSchoolAdmin writes identity.
// Values are stored as strings.
for (const [name, column] of [...columns.map((name) => [name, name] as const), ...Object.entries(aliases)]) {
  defineTestSetter(name, (userCode, value) => updateAccount(userCode, { [column]: String(value) }))
}
// An empty password is stored as it is, not hashed, which leaves the account without one.
defineTestSetter('password', (userCode, password: string) =>
  updateAccount(userCode, { passwordHash: password && hashPasswordSync(password) }),
)
defineTestGetter('code', ({ phone }) => ({ code: lastCode(phone) }))

export default [...signIn, ...wechat, ...wechatStandIn, ...security, ...email, ...realName, ...legal]
