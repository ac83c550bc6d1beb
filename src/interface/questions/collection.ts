import { plateFields } from './currentPlate'
import { $cheeseApi, dataOf } from './untyped'

/** A knowledge point with the number of its collected questions. */
export interface CollectionPoint {
  knowledge_point_name: string
  knowledge_point_ID: number | string
  totalRecords: number | string
  path: string
}

interface CollectionInfo {
  allTotalRecords: number
  todayTotalRecords: number
  importTotalRecords: number
  veryImportTotalRecords: number
  artKnowledgePoints: CollectionPoint[]
}

export const getCollectionInfo = () =>
  dataOf($cheeseApi<CollectionInfo>({ url: '/questionInfoController/GetCollectionInfo', data: plateFields() }))

export const clearCollection = () => $cheeseApi({ url: '/questionInfoController/clearCollection', data: plateFields() })
