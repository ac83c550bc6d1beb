import { $cheeseApi, $get, $post, $submitForm, dataOf, recordOf, sendRequest } from '@/utils/request'
import type { FieldsOf } from '@contract/api'

/** Fails silently: most callers only want a name or an avatar. */
export const getOtherUserSocialInfoTwo = (myUserCode: string | undefined, otherUserCode: string) =>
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
export const addLookHistory = (type: FootprintType, value: string | number) =>
  sendRequest({ url: '/addLookHistory', query: { type, value }, isQuiet: true }).catch(() => undefined)

/** Code 202 when somebody else has it. */
export const checkUserNickname = (nickname: string) => $post('/user/checkUserNickname', { nickname })

export const setUserSocialInfo = (profile: FieldsOf<'POST /user/setUserSocialInfo'>) =>
  sendRequest({ url: '/user/setUserSocialInfo', data: profile, isQuiet: true })

/** Takes base64 text without a prefix. */
export const setUserSocialIcon = (icon: string) => $post('/user/setUserSocialIcon', { icon })

/** 1 a course, 2 a user. */
export type FootprintType = 1 | 2

export const listLookHistory = (type: FootprintType, page: number, size: number) =>
  dataOf(sendRequest({ url: '/listLookHistory', query: { page, size, type }, isQuiet: true }))

export const deleteLookHistory = (type: FootprintType, id: number) => $submitForm('/deleteLookHistory', { id, type })

export async function getTeacherRecommendList(backNub: number) {
  const url = '/api/CertifiedController/teacherRecommendList'
  return (await recordOf(sendRequest({ url, query: { backNub }, isQuiet: true }), 'list'))?.list
}

export const updateUserIP = (ipAddress: string) =>
  sendRequest({ url: '/userSocialInfoController/updateUserIP', query: { ipAddress }, isQuiet: true })

/** 1 the desktop's code was scanned, 2 its sign-in is confirmed. Throws unless the server agrees. */
export async function updateLoginUdid(uuid: string, status: 1 | 2) {
  const reply = await $cheeseApi({ url: '/user/updateLoginUdid', data: { uuid, status } })
  if (reply?.code !== 200) throw new Error(reply?.message || '接口调用失败')
}
