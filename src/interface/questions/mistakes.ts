import { plateFields } from './currentPlate'
import { $cheeseApi, dataOf } from './untyped'

/** The number of correct answers after which a mistake is removed; 0 never removes it. */
export type RemovalSetting = 0 | 1 | 3

export async function getRemovalSetting() {
  const data = await dataOf(
    $cheeseApi<{ clearErrorSet: RemovalSetting }>({ url: '/questionInfoController/getClearErrorSet' }),
  )
  return data && (Number(data.clearErrorSet) as RemovalSetting)
}

export const saveRemovalSetting = (clearErrorSet: RemovalSetting) =>
  $cheeseApi({ url: '/questionInfoController/clearErrorSet', data: { clearErrorSet } })

interface MistakeCounts {
  todayErrTotalRecords: number
  allErrTotalRecords: number
  /** All answered questions. */
  amountTotalRecords: number
}

const requestForPlate = <Data>(path: string) =>
  $cheeseApi<Data>({ url: `/questionInfoController/${path}`, data: plateFields() })

export const getMistakeCounts = () => dataOf(requestForPlate<MistakeCounts>('GetAmountErrorInfo'))

/** A knowledge point with the number of its mistakes. */
export interface WrongPoint {
  knowledge_point_name: string
  knowledgePointID: number | string
  totalRecords: number | string
  path: string
}

export const getWrongPoints = () => dataOf(requestForPlate<WrongPoint[]>('GetErrorInfo'))

export const clearMistakes = () => requestForPlate('clearError')
