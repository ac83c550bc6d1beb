import { $cheeseApi, dataOf } from '@/utils/request'
import type { MutualFollower } from '@contract/follows'

/** The signed-in user's relation to somebody. The server has three codings of it; screens know only this one. */
export type Relation = 'none' | 'following' | 'mutual' | 'follower'

export type FollowListType = 'attentionList' | 'fansList'

export interface FollowFilter {
  /** 1 oldest first. */
  order: 0 | 1
  /** 0 everybody, 1 users, 2 teachers. */
  isSchoolAdmin: 0 | 1 | 2
}

export interface FollowEntry extends MutualFollower {
  type: FollowListType
  /** The row's person. */
  userCode: string
  /** As the list's owner has it. */
  relation: Relation
}

export async function getFollowList(
  type: FollowListType,
  owner: string,
  filter: FollowFilter,
  page: number,
  size: number,
) {
  const isFans = type === 'fansList'
  const data = await dataOf(
    $cheeseApi({
      url: '/user/getMutualFollowers',
      data: { page, size, followerUserCode: Number(owner), type: isFans ? 1 : 2, ...filter },
    }),
  )
  const oneWay = isFans ? 'follower' : 'following'
  return (
    data &&
    (data.mutualFollowersnList ?? []).map((entry): FollowEntry => ({
      ...entry,
      type,
      userCode: String(isFans ? entry.followerUserCode : entry.followeeUserCode),
      relation: Number(entry.relationStatus) === 1 ? 'mutual' : oneWay,
    }))
  )
}

const profileRelations: Record<string, Relation> = { 0: 'following', 1: 'mutual', 2: 'follower' }

/** Reads the `relationStatus` of profiles, posts and teachers. */
export const relationOf = (relationStatus: unknown) => profileRelations[String(relationStatus)] ?? 'none'

export const updateFollowStatus = (followeeUserCode: string, follows: boolean) =>
  $cheeseApi({ url: '/user/updateFollowStatus', data: { followeeUserCode, type: follows ? 1 : 2 }, isQuiet: true })

export const markFansRead = () => $cheeseApi({ url: '/user/UpdateFollowIsRead' })

/** Yields everybody whom the user now has blocked. */
export const updateBlockedUsers = (blocked: string[], unblocked: string[]) =>
  $cheeseApi({ url: '/user/updateBlockedUsers', data: { blocked, unblocked }, isQuiet: true })
