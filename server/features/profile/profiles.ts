/*
 * Stores the editable part of a user and assembles the views of it that others receive. Account
 * data, the stored row and an approved teacher application are merged in one step, which both the
 * own and the public profile build on. A user without a row reads as blank, so callers need not
 * create one first. Contact details enter the own profile alone.
 */
import dayjs from 'dayjs'
import { eq } from 'drizzle-orm'
import type { OtherUserSocialInfo, OwnProfile } from '@contract/profile'
import { findAccount, type Account } from '../../kernel/accounts'
import { DAY, localTime, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { accounts } from '../../kernel/tables'
import { deleteUpload } from '../../kernel/uploads'
import { iconOf } from '../avatar/avatars'
import { applicationOf } from '../creator/applications'
import { countFans, countFollowing, relationStatusOf } from '../follows/graph'
import { footprints, profiles } from './tables'

type Profile = Omit<typeof profiles.$inferSelect, 'userCode'>

/**
 * Mirrors the column defaults, so a user reads the same before and after the row exists. The one
 * object is shared by all users without a row and must not be modified.
 */
const BLANK: Profile = {
  sex: '',
  birthday: '',
  adress: '',
  school: '',
  major: '',
  introduce: '',
  wallpaper: '',
  ipRegion: '',
  status: '1',
}

export const profileOf = (userCode: string): Profile =>
  db.select().from(profiles).where(eq(profiles.userCode, userCode)).get() ?? BLANK

/**
 * A first change inserts the row and leaves the other columns to their defaults; a later one
 * overwrites just the fields given.
 */
export const updateProfile = (userCode: string, changes: Partial<Profile>) =>
  db
    .insert(profiles)
    .values({ ...changes, userCode })
    .onConflictDoUpdate({ target: profiles.userCode, set: changes })
    .run()

/** With the wallpaper and the footprints. */
export function removeProfile(userCode: string) {
  // The wallpaper's name is in the profile row, so the file has to go before the rows do.
  deleteUpload(profileOf(userCode).wallpaper)
  for (const table of [profiles, footprints]) db.delete(table).where(eq(table.userCode, userCode)).run()
}

/**
 * Keeping one's own name is allowed without a search. The comparison is exact, so spaces must be
 * trimmed before the call.
 */
export const isNicknameTaken = (nickname: string, asker: Account) =>
  nickname !== asker.nickname && findAccount(eq(accounts.nickname, nickname)) !== undefined

/** A real day that has begun; the phone's time zone may be a day ahead. */
export function isBirthday(text: string) {
  const day = dayjs(text)
  // Dayjs rolls impossible dates over: 2009/02/29 becomes 2009/03/01, and formatting it back no
  // longer gives the text. This also rejects other spellings, such as 2009/3/1.
  return day.isValid() && day.format('YYYY/MM/DD') === text && day.valueOf() <= now() + DAY
}

/** School and subject come from the approved application of a teacher, where it names them. */
function detailsOf(userCode: string) {
  const { sex, birthday, adress, introduce, school, major, ...rest } = profileOf(userCode)
  const teacher = applicationOf(userCode)?.approved
  // With `||`, an empty school in the application falls back to the user's own entry, as a missing
  // application does.
  const shown = { sex, birthday, adress, introduce, school: teacher?.school || school }
  return { ...rest, shown, major: teacher?.professionalName || major, teacher }
}

export function ownProfileOf(account: Account): OwnProfile {
  const { userCode, nickname, phoneNumber, phoneChangeTime, email, isVip, identity } = account
  const { shown, major, status } = detailsOf(userCode)
  return {
    ...shown,
    userCode,
    nickname,
    phoneNumber,
    phoneChangeTime,
    email,
    isVip,
    status,
    icon: iconOf(userCode),
    isSchoolAdmin: identity,
    professionalName: major,
  }
}

const NO_DETAILS: ReturnType<typeof detailsOf> = {
  shown: { sex: '', birthday: '', adress: '', introduce: '', school: '' },
  major: '',
  wallpaper: '',
  ipRegion: '',
  status: '',
  teacher: undefined,
}

/**
 * The last parameter is looked up only when it is left out, so a caller that passes blank details
 * causes no read of the profile or the application.
 */
export function publicProfileOf(
  { userCode, nickname, identity, createdAt }: Account,
  viewer = '',
  { shown, major, wallpaper, ipRegion, teacher } = detailsOf(userCode),
): OtherUserSocialInfo {
  return {
    ...shown,
    auserCode: userCode,
    nickName: nickname,
    icon: iconOf(userCode),
    isSchoolAdminValue: identity,
    major,
    backgroundImg: wallpaper,
    userIP: ipRegion,
    relationStatus: relationStatusOf(viewer, userCode),
    followerUserCodeCount: countFollowing(userCode),
    followeeUserCodeCount: countFans(userCode),
    professionOneName: teacher?.professionOneName ?? '',
    creativeContent: teacher?.creativeContent ?? '',
    registTime: localTime(createdAt),
  }
}

/** For whoever typed a number or a name: who it is, and nothing about them. */
export const foundProfileOf = (account: Account) => publicProfileOf(account, '', NO_DETAILS)
