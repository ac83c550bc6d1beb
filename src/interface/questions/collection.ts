import { $cheeseApi, dataOf } from '@/utils/request'
import { plateFields } from './currentPlate'

export const getCollectionInfo = () =>
  dataOf($cheeseApi({ url: '/questionInfoController/GetCollectionInfo', data: plateFields() }))

export const clearCollection = () => $cheeseApi({ url: '/questionInfoController/clearCollection', data: plateFields() })
