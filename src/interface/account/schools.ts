/*
 * Fetches the user's schools and passes the reply through `dataOf`.
 */
import { $cheeseApi, dataOf } from '@/utils/request'

export const getUserSchools = () => dataOf($cheeseApi({ url: '/user/getUserSchool' }))
