import { $cheeseApi } from '@/utils/request'

/** "101" student, "1001" teacher or judge, anything else school staff. */
export const getIdentity = () => $cheeseApi({ url: '/mangerTool/myIdentity' })

/** The status of the user's creator application: 1 means accepted. */
export const isUserCertified = () => $cheeseApi({ url: '/mangerTool/isUserCertified' })
