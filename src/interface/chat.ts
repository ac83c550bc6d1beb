import { $post } from '@/utils/request'

/** The people whose cards the user can send: the newest twenty followers. */
export const getCardUsers = (userCode: string) =>
  $post('/user/getMutualFollowers', { page: 1, size: 20, followerUserCode: userCode, type: 1, order: 0 })
