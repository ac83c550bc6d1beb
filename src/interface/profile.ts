import { $get, $post, sendRequest } from '@/utils/request'

/** The profile of the signed-in user, or of the user whose sign-in has just yielded `token`. */
export const getUserSocialInfo = (token?: string) =>
  sendRequest({ url: '/userSocialInfoController/getUserSocialInfo', header: token ? { Authorization: token } : {} })

/** Used for secondary names and avatars, so it fails silently. */
export const getOtherUserSocialInfoTwo = (myUserCode: string, otherUserCode: string) =>
  sendRequest({
    url: '/userSocialInfoController/getOtherUserSocialInfoTwo',
    method: 'POST',
    data: { certifiedType: '0', myUserCode, otherUserCode },
    isQuiet: true,
  })

/** The id of a section of the app, such as "推荐"; none when the server doesn't know it. */
export async function getParentID(section: string) {
  const reply = await $get('/userSocialInfoController/GetparentID', {
    remark: section,
  })
  return reply?.data?.[0]?.parentID
}

export const logUserClick = (featureName: string, parentID: string | number | null, remark: string) =>
  $post('/userSocialInfoController/logUserClick', { featureName, parentID, remark })

/** Notes a visit to a course (1) or to a user's page (2). A failure is nothing that the visitor needs to know. */
export const addLookHistory = (type: 1 | 2, value: string | number) =>
  sendRequest({ url: '/addLookHistory', query: { type, value }, isQuiet: true }).catch(() => undefined)
