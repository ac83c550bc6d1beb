/*
 * Asks the server for the avatar frame of one user.
 */
import { $get } from '@/utils/request'

export const getAvatarFrame = (userCode: string) => $get('/api/Dressing/GetUserAvatarFrame', { userCode })
