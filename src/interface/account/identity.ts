import { $cheeseApi } from '@/utils/request'

/** "101" student, "1001" teacher or judge, anything else the school's side. */
export const getIdentity = () => $cheeseApi<string | number>({ url: '/mangerTool/myIdentity' })

/** How far the user's application as a creator has come: 1 once it is accepted. */
export const isUserCertified = () => $cheeseApi<string | number>({ url: '/mangerTool/isUserCertified' })
