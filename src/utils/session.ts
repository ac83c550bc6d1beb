import { getStorage, removeStorage, setStorage, storageKeys } from '@/shell/storage'

export interface SchoolInfo {
  schoolID: string
  schoolName: string
  /** "1" or "5" school administrator, "2" teacher. */
  isSchoolAdmin: string
}

export interface LoginData {
  userCode: string
  nickName?: string
  name?: string
  phoneNumber?: string
  token?: string
  schoolList?: SchoolInfo[]
  isVip?: string | number
}

export interface UserSocialInfo {
  userCode: string
  nickname?: string
  icon?: string
  phoneNumber?: string
  phoneChangeTime?: string
  email?: string
  /** "1": the server has confirmed name and identity card. */
  realNameCheck?: string
  status?: string
}

/** What lives and dies with a session: chat, unread counts, push, the game hub. */
interface SessionFollower {
  /** Somebody else is signed in now, or nobody. */
  ended?: () => void
  /** The server has confirmed the session and sent the profile. */
  confirmed?: (userCode: string) => void
}

const KEPT_AFTER_SIGN_OUT = ['appConfig', 'accountList', 'tourist', 'first_flag']
/** What the phone still owes a user: a payment to confirm, answers to hand in. */
const KEPT_FOR_THEIR_OWNER = ['applepay_result', 'waitingAnswers']

const followers: SessionFollower[] = []
let number = 0
let confirmedUser: string | undefined

/** Every request carries this number along; a reply of an older session changes nothing. */
export const sessionNumber = () => number

/** A follower that comes late learns at once of a session that already stands. */
export function followSession(follower: SessionFollower) {
  followers.push(follower)
  if (confirmedUser) follower.confirmed?.(confirmedUser)
}

/** Empty when nobody is signed in. */
export const sessionToken = () => getStorage<string>('Authorization') ?? ''

export const hasSession = () => sessionToken() !== ''

export const currentUser = () => getStorage<UserSocialInfo>('userInfo')

export const keepProfile = (profile: UserSocialInfo) => setStorage('userInfo', profile)

export const updateCurrentUser = (changes: Partial<UserSocialInfo>) =>
  setStorage('userInfo', { ...currentUser(), ...changes })

export const currentSchool = () => getStorage<SchoolInfo>('selectSchool')

/** Somebody who looks around without an account. */
export const isGuest = () => Boolean(getStorage('tourist'))

/** Only "0" is no member, as text or as a number. */
export const isMember = () => String(getStorage<LoginData>('loginReturn')?.isVip) !== '0'

/** A membership has been paid for since the sign-in. */
export const becomeMember = () => setStorage('loginReturn', { ...getStorage<LoginData>('loginReturn'), isVip: '1' })

/** The only writer of the session token and its copy. */
export function renewToken(token: string) {
  setStorage('Authorization', token)
  setStorage('token', token)
}

/** Takes back a token whose sign-in did not come to an end. */
export function dropToken() {
  number += 1
  removeStorage('Authorization')
  removeStorage('token')
}

function announceEnd() {
  confirmedUser = undefined
  for (const { ended } of followers) ended?.()
}

function clearStorage(keep: string[]) {
  for (const key of storageKeys()) if (!keep.includes(key)) removeStorage(key)
}

/** School administrators come under two values; the app knows one. */
const withPlainRoles = (schools: SchoolInfo[] = []) =>
  schools.map((school) => ({
    ...school,
    isSchoolAdmin: String(school.isSchoolAdmin) === '5' ? '1' : school.isSchoolAdmin,
  }))

/** Signs a user in; yields the schools to choose from, the first of which is taken until then. */
export function beginSession(data: LoginData, token: string) {
  const former = currentUser()?.userCode
  if (former && former !== data.userCode) {
    announceEnd()
    clearStorage([...KEPT_AFTER_SIGN_OUT, 'pendingNavigation', ...KEPT_FOR_THEIR_OWNER])
  }
  number += 1
  removeStorage('tourist')
  const schoolList = withPlainRoles(data.schoolList)
  renewToken(token)
  setStorage('loginReturn', { ...data, schoolList })
  setStorage('loginIput', data.userCode)
  setStorage('userInfo', { userCode: data.userCode, nickname: data.nickName, phoneNumber: data.phoneNumber })
  setStorage('selectSchool', schoolList[0])
  return schoolList
}

export const selectSchool = (school: SchoolInfo) => setStorage('selectSchool', withPlainRoles([school])[0])

/** The session stands, and what follows it may start. */
export function confirmSession(userCode: string) {
  if (confirmedUser === userCode) return
  confirmedUser = userCode
  for (const { confirmed } of followers) confirmed?.(userCode)
}

/** Signs the user out: stops what follows the session and forgets everything but the phone's own settings. */
export function loginOutStorage(keep: string[] = []) {
  announceEnd()
  number += 1
  clearStorage([...KEPT_AFTER_SIGN_OUT, ...KEPT_FOR_THEIR_OWNER, ...keep])
}

/** Makes room for another sign-in: the token goes, everything else stays for whoever comes back. */
export function setSessionAside() {
  announceEnd()
  dropToken()
}

/** After an account has been cancelled, the phone knows nobody any more. */
export function forgetEverything() {
  loginOutStorage()
  clearStorage([])
}
