/*
 * Loads the identity code as text as soon as it is called, toasting a failure.
 */
import { getIdentity } from '@/interface/account/identity'
import { dataOf } from '@/utils/request'
import { useReportedLoad } from './useReportedLoad'

/** The user's identity code, asked afresh. */
export const useIdentity = () =>
  useReportedLoad(async () => {
    const code = await dataOf(getIdentity())
    // A plain String() would turn a missing code into the text 'undefined'.
    return code === undefined ? undefined : String(code)
  }, '获取身份信息失败')
