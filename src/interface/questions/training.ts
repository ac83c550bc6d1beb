/*
 * Asks for knowledge points, training info and difficulty. The last two use the stored plate,
 * while `getKnowledgePoints` takes its subject from the caller.
 */
import { $cheeseApi, listOf } from '@/utils/request'
import { plateFields } from './currentPlate'

/**
 * `sectionID` is the caller's and has no default here, unlike the one in `plateFields`.
 */
export const getKnowledgePoints = (name: string, sectionID?: string) =>
  listOf($cheeseApi({ url: '/questionInfoController/GetKnowledgePointNameID', data: { name, sectionID } }), 'path')

export const getTrainInfo = () =>
  listOf($cheeseApi({ url: '/questionInfoController/GetTrainInfo', data: plateFields() }), 'knowledge_point_name')

/** The difficulty of this student's mixed practice for a knowledge point. */
export const getDifficultyLevel = (knowledgePointID: number | string) =>
  $cheeseApi({
    url: '/questionInfoController/GetQuestionsDifficultyLevel',
    data: { ...plateFields(), knowledgePointID, requestUrl: '/questionInfoController/GetQuestionsByDifficulty' },
  })
