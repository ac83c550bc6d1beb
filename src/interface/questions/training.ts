import { $cheeseApi, dataOf } from '@/utils/request'
import { plateFields } from './currentPlate'

export const getKnowledgePoints = (name: string, sectionID: string) =>
  dataOf($cheeseApi({ url: '/questionInfoController/GetKnowledgePointNameID', data: { name, sectionID } }))

export const getTrainInfo = () =>
  dataOf($cheeseApi({ url: '/questionInfoController/GetTrainInfo', data: plateFields() }))

/** The difficulty of this student's mixed practice for a knowledge point. */
export const getDifficultyLevel = (knowledgePointID: number | string) =>
  dataOf(
    $cheeseApi({
      url: '/questionInfoController/GetQuestionsDifficultyLevel',
      data: { ...plateFields(), knowledgePointID, requestUrl: '/questionInfoController/GetQuestionsByDifficulty' },
    }),
  )
