/*
 * Declares the endpoints for starred questions: one sets a star, the others count, list, draw or
 * clear them. Listing and drawing share `starFilter`, while counting and clearing take the subject
 * and knowledge point only.
 */
import { data, endpoint } from '../endpoint'
import { integer, optional, optionalText, pageNumber, pageSize, text } from '../fields'
import { pointFilter } from './filters'
import type { PointCount, QuestionPage } from './records'

export interface CollectionPoint extends PointCount {
  knowledge_point_ID: string
}

interface CollectionInfo {
  allTotalRecords: number
  todayTotalRecords: number
  importTotalRecords: number
  veryImportTotalRecords: number
  artKnowledgePoints: CollectionPoint[]
}

/**
 * One schema with two meanings: when setting a level 0 stands for not collected, but in a filter
 * it excludes nothing.
 */
const collectionLevel = optional(integer(0, 2))

/** Level 0 or none means every star; `sortType` "3" lists the oldest first. */
const starFilter = { ...pointFilter, collectionLevel, todayCollection: optionalText(8), sortType: optionalText(8) }

/**
 * `clearCollection` has no level or day field, so without a knowledge point it covers the whole
 * plate.
 */
export const collection = {
  'POST /questionInfoController/SetCollectionLevel': endpoint(
    { recordID: text(16), collectionLevel },
    data<{ nowCollectionCount: number }>(),
  ),
  'POST /questionInfoController/GetCollectionInfo': endpoint(pointFilter, data<CollectionInfo>()),
  'POST /questionInfoController/GetCollectionQuestionRecored': endpoint(
    { ...starFilter, page: pageNumber, size: pageSize(20) },
    data<QuestionPage>(),
  ),
  'POST /questionInfoController/randomColltionQuestionInfo': endpoint(starFilter, data<number[]>()),
  'POST /questionInfoController/clearCollection': endpoint(pointFilter, data()),
}
