import { $cheeseApi, sendRequest } from '@/utils/request'

/** The profile of the signed-in user, or of the user whose sign-in has just yielded `token`. */
export const getUserSocialInfo = (token?: string) =>
  sendRequest({ url: '/userSocialInfoController/getUserSocialInfo', header: token ? { Authorization: token } : {} })

/** "101" student, "1001" teacher or judge, anything else school staff. */
export const getIdentity = () => $cheeseApi({ url: '/mangerTool/myIdentity' })

/** The status of the user's creator application: 1 means accepted. */
export const isUserCertified = () => $cheeseApi({ url: '/mangerTool/isUserCertified' })
