import { $cheeseApi, dataOf } from '@/utils/request'
import type { SchoolInfo } from '@/utils/session'

export const getUserSchools = () => dataOf($cheeseApi<SchoolInfo[]>({ url: '/user/getUserSchool' }))
