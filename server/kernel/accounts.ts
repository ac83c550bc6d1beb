import { createHash, randomBytes, scryptSync } from 'node:crypto'
import { seedAccounts, seedPassword } from '../seed/accounts'
import { resettable } from './state'

export interface School {
  schoolID: string
  schoolName: string
  isSchoolAdmin: string
}

export interface Account {
  userCode: string
  phoneNumber: string
  phoneChangeTime: string
  nickname: string
  /** "101" student, "1001" teacher or judge, "1" administrator, "2" school teacher. */
  identity: string
  schoolList: School[]
  isVip: string
  email: string
  /** The WeChat account bound to this one; empty when none is. */
  wechat: string
  passwordHash: string
  cancelled: boolean
}

export type AccountSeed = Pick<Account, 'userCode' | 'phoneNumber' | 'nickname' | 'identity' | 'schoolList'> &
  Partial<Account>

export const hashPassword = (userCode: string, password: string) =>
  password && scryptSync(password, `tolvar-${userCode}`, 32, { N: 1024 }).toString('hex')

function makeAccount(seed: AccountSeed, password: string): Account {
  return {
    phoneChangeTime: '',
    isVip: '0',
    email: '',
    wechat: '',
    cancelled: false,
    ...structuredClone(seed),
    passwordHash: hashPassword(seed.userCode, password),
  }
}

const accounts = resettable(
  () => new Map(seedAccounts.map((seed) => [seed.userCode, makeAccount(seed, seed.phoneNumber && seedPassword)])),
)
const sessions = resettable(() => new Map<string, string>())

export const accountOf = (userCode: unknown) => accounts.current.get(String(userCode ?? ''))

export const findAccount = (test: (account: Account) => boolean) =>
  [...accounts.current.values()].find((account) => !account.cancelled && test(account))

/** Changes an account under the names that the app knows; yields whether there is such a name. */
export function changeAccount(userCode: string, name: string, value: unknown) {
  const account = accountOf(userCode)
  const field = { nickName: 'nickname', isSchoolAdmin: 'identity' }[name] ?? name
  if (!account || (field !== 'password' && !(field in account))) return false
  if (field === 'password') account.passwordHash = hashPassword(userCode, String(value))
  else Object.assign(account, { [field]: value })
  return true
}

export function registerAccount(fields: Pick<Account, 'phoneNumber'> & Partial<Account>) {
  const userCode = String(200000 + accounts.current.size)
  const account = makeAccount(
    {
      userCode,
      nickname: '',
      identity: '101',
      schoolList: [{ schoolID: '0', schoolName: 'Tolvar艺术', isSchoolAdmin: '101' }],
      ...fields,
    },
    '',
  )
  accounts.current.set(userCode, account)
  return account
}

export function beginSession(userCode: string) {
  const token = createHash('sha256').update(randomBytes(24)).digest('hex')
  sessions.current.set(token, userCode)
  return token
}

export const endSessions = (userCode: string) =>
  sessions.current.forEach((owner, token) => owner === userCode && sessions.current.delete(token))

export function accountOfToken(token: unknown) {
  const account = accountOf(sessions.current.get(String(token ?? '')))
  return account?.cancelled ? undefined : account
}
