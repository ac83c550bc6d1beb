import { $cheeseApi, dataOf } from '@/utils/request'
import type { RemovalSetting } from '@contract/questions/mistakes'
import { plateFields } from './currentPlate'

export async function getRemovalSetting() {
  const data = await dataOf($cheeseApi({ url: '/questionInfoController/getClearErrorSet' }))
  return data && (Number(data.clearErrorSet) as RemovalSetting)
}

export const saveRemovalSetting = (clearErrorSet: RemovalSetting) =>
  $cheeseApi({ url: '/questionInfoController/clearErrorSet', data: { clearErrorSet } })

export const getMistakeCounts = () =>
  dataOf($cheeseApi({ url: '/questionInfoController/GetAmountErrorInfo', data: plateFields() }))

export const getWrongPoints = () =>
  dataOf($cheeseApi({ url: '/questionInfoController/GetErrorInfo', data: plateFields() }))

export const clearMistakes = () => $cheeseApi({ url: '/questionInfoController/clearError', data: plateFields() })
