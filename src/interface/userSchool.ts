/*
 * Fetches the user's schools and unwraps the data of the reply.
 */
import { $cheeseApi } from '@/utils/request'
import type { SchoolInfo } from '@/utils/session'
import { dataOf } from './question'

export const getUserSchools = () => dataOf($cheeseApi<SchoolInfo[]>({ url: '/user/getUserSchool' }))
