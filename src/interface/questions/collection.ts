/*
 * Reads the totals of the collected questions and clears the collection, both for the plate stored
 * at the call.
 */
import { $cheeseApi, recordOf } from '@/utils/request'
import { plateFields } from './currentPlate'

export const getCollectionInfo = () =>
  recordOf($cheeseApi({ url: '/questionInfoController/GetCollectionInfo', data: plateFields() }), 'allTotalRecords')

export const clearCollection = () => $cheeseApi({ url: '/questionInfoController/clearCollection', data: plateFields() })
