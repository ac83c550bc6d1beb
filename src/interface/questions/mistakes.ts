/*
 * Reads and clears a student's mistakes for the plate stored at the call. The removal setting is
 * sent and read without plate fields, so it isn't tied to one subject.
 */
import { $cheeseApi, listOf, recordOf } from '@/utils/request'
import type { RemovalSetting } from '@contract/questions/mistakes'
import { plateFields } from './currentPlate'

export async function getRemovalSetting() {
  const data = await recordOf($cheeseApi({ url: '/questionInfoController/getClearErrorSet' }), 'clearErrorSet')
  // A missing record is handed on as it is; otherwise "1" becomes 1. The cast doesn't check the
  // range.
  return data && (Number(data.clearErrorSet) as RemovalSetting)
}

export const saveRemovalSetting = (clearErrorSet: RemovalSetting) =>
  $cheeseApi({ url: '/questionInfoController/clearErrorSet', data: { clearErrorSet } })

export const getMistakeCounts = () =>
  recordOf(
    $cheeseApi({ url: '/questionInfoController/GetAmountErrorInfo', data: plateFields() }),
    'todayErrTotalRecords',
    'allErrTotalRecords',
    'amountTotalRecords',
  )

export const getWrongPoints = () =>
  listOf($cheeseApi({ url: '/questionInfoController/GetErrorInfo', data: plateFields() }), 'knowledge_point_name')

export const clearMistakes = () => $cheeseApi({ url: '/questionInfoController/clearError', data: plateFields() })
