import { getStorage, removeStorage, setStorage, storageKeys } from '@/shell/storage'
import type { SchoolInfo } from '@contract/school'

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
  sex?: string
  birthday?: string
  adress?: string
  school?: string
  professionalName?: string
  introduce?: string
  phoneNumber?: string
  phoneChangeTime?: string
  email?: string
  /** "1": the server has confirmed name and identity card. */
  realNameCheck?: string
  status?: string
  isVip?: string
}

/** Callbacks of a service tied to the session: chat, unread counts, push, the game hub. */
interface SessionListener {
  /** The user signed out or switched accounts. */
  ended?: () => void
  /** The server has confirmed the session and sent the profile. */
  confirmed?: (userCode: string) => void
}

/** Unconfirmed payments and unsent answers, of all who use this phone. */
const SHARED_QUEUES = ['applepay_result', 'waitingAnswers']
const KEPT_AFTER_SIGN_OUT = [
  ...SHARED_QUEUES,
  'appConfig',
  'accountList',
  'tourist',
  'first_flag',
  'blockedUsers',
  'blockedUsersChanges',
]

/** Device settings, and what exists only on this phone: pending uploads, unsent messages and marks in books. */
export const survivesSignOut = (key: string) =>
  KEPT_AFTER_SIGN_OUT.includes(key) || /^(chat_unsent_|image-reader-)/.test(key)

/** All that is stored of a user's chats and marks in books names them, so that it stays or goes together. */
const ownerOf = (key: string) => /^(?:chat_|image-reader-)[a-z_]*_(\d+)/.exec(key)?.[1]

const isOfOthers = (key: string, own?: string) => ![undefined, own].includes(ownerOf(key))

const listeners: SessionListener[] = []
let number = 0
let confirmedUser: string | undefined

/** Changes with every session, so that responses from an older one can be dropped. */
export const sessionNumber = () => number

/** Registers a listener; `confirmed` is called at once if the session is already confirmed. */
export function followSession(listener: SessionListener) {
  listeners.push(listener)
  if (confirmedUser) listener.confirmed?.(confirmedUser)
}

/** Empty when nobody is signed in. */
export const sessionToken = () => getStorage<string>('Authorization') ?? ''

export const hasSession = () => sessionToken() !== ''

export const currentUser = () => getStorage<UserSocialInfo>('userInfo')

/** Stores the profile as the server sends it, with a membership that another device may have begun. */
export function setCurrentUser(profile: UserSocialInfo) {
  setStorage('userInfo', profile)
  storeMembership(profile.isVip)
}

export const updateCurrentUser = (changes: Partial<UserSocialInfo>) =>
  setStorage('userInfo', { ...currentUser(), ...changes })

export const currentSchool = () => getStorage<SchoolInfo>('selectSchool')

export const isGuest = () => Boolean(getStorage('tourist'))

/** Any `isVip` other than 0 or "0" counts as a member. */
export const isMember = () => String(getStorage<LoginData>('loginReturn')?.isVip) !== '0'

const storeMembership = (isVip: LoginData['isVip']) =>
  setStorage('loginReturn', { ...getStorage<LoginData>('loginReturn'), isVip })

/** Marks the user as a member after a purchase. */
export const becomeMember = () => storeMembership('1')

/** The only writer of the session token and its copy. */
function storeToken(token?: string) {
  setStorage('Authorization', token)
  setStorage('token', token)
}

/** Only a running session is renewed: the token of a sign-in is stored by `beginSession`, together with its user. */
export function renewToken(token: string) {
  if (hasSession()) storeToken(token)
}

function notifyEnded() {
  confirmedUser = undefined
  for (const { ended } of listeners) ended?.()
}

/** Normalises the administrator role "5" to "1". */
const normaliseRoles = (schools: SchoolInfo[] = []) =>
  schools.map((school) => ({
    ...school,
    isSchoolAdmin: String(school.isSchoolAdmin) === '5' ? '1' : school.isSchoolAdmin,
  }))

/** Signs a user in and returns the user's schools; the first is selected by default. */
export function beginSession(data: LoginData, token: string) {
  const former = currentUser()?.userCode
  if (former && former !== data.userCode) notifyEnded()
  number += 1
  removeStorage('tourist')
  const schoolList = normaliseRoles(data.schoolList)
  storeToken(token)
  setStorage('loginReturn', { ...data, schoolList })
  setStorage('loginIput', data.userCode)
  setStorage('userInfo', { userCode: data.userCode, nickname: data.nickName, phoneNumber: data.phoneNumber })
  setStorage('selectSchool', schoolList[0])
  return schoolList
}

/** Stores the school with its role as it is. */
export const storeSchool = (school: SchoolInfo) => setStorage('selectSchool', school)

export const selectSchool = (school: SchoolInfo) => storeSchool(normaliseRoles([school])[0]!)

/** Marks the session as confirmed and notifies the listeners. */
export function confirmSession(userCode: string) {
  if (confirmedUser === userCode) return
  confirmedUser = userCode
  for (const { confirmed } of listeners) confirmed?.(userCode)
}

/** Signs out: notifies the listeners and clears the storage. */
export function loginOutStorage() {
  notifyEnded()
  number += 1
  const own = currentUser()?.userCode
  for (const key of storageKeys()) if (!survivesSignOut(key) && !isOfOthers(key, own)) removeStorage(key)
}

/** Removes what the phone stores of a user who has left it, but for what exists only there. */
export const forgetUser = (userCode: string) =>
  storageKeys()
    .filter((key) => ownerOf(key) === userCode && !survivesSignOut(key))
    .forEach(removeStorage)

/** Ends the session for another sign-in: drops the token but keeps the stored data. */
export function suspendSession() {
  notifyEnded()
  number += 1
  storeToken(undefined)
}

/** Removes all that the phone stores of a user whose account is gone. */
export function eraseUser(userCode: string) {
  for (const key of storageKeys()) if (ownerOf(key) === userCode) removeStorage(key)
  for (const key of SHARED_QUEUES) {
    const entries = [getStorage<{ userCode?: string }[]>(key) ?? []].flat()
    const ofOthers = entries.filter((entry) => entry.userCode && entry.userCode !== userCode)
    setStorage(key, ofOthers.length ? ofOthers : undefined)
  }
}

/** Signs out and clears all storage, after an account is deleted, but for what others on this phone would lose. */
export function clearAllUserData() {
  const own = currentUser()?.userCode ?? ''
  loginOutStorage()
  eraseUser(own)
  for (const key of storageKeys()) if (!ownerOf(key) && !SHARED_QUEUES.includes(key)) removeStorage(key)
}
