/*
 * Fetches what sight-singing practice needs: its categories, the knowledge points under a name,
 * and the exercises. Categories and points turn a failure into an empty list, whereas the two
 * exercise lists let it reach the caller. Both exercise lists share `postExerciseForm`, which
 * fixes the release and question type.
 */
import { $cheeseApi, listOf, recordOf, runRequest, type Reply, type ResponseEnvelope } from '@/utils/request'
import type { FieldsOf } from '@contract/api'
import type { QuestionPage, SightSingingQuestion } from '@contract/questions/records'
import { postBankForm } from './bankForm'

/** An empty list on any failure. */
const listOrNone = async <Item>(sent: Reply<Item[]>) => (await listOf(sent).catch(() => undefined)) ?? []

export const getTrainingCategories = async () => {
  // Fixed ids instead of `plateFields`, so the result doesn't depend on the plate chosen on the
  // study tab.
  const sightSinging = { bigCategoryID: '1', sectionID: '1' }
  const list = await listOrNone($cheeseApi({ url: '/questionInfoController/GetTrainInfo', data: sightSinging }))
  // `flatMap` removes an empty array, so rows with a missing or empty name drop out.
  return list.flatMap(({ knowledge_point_name: name }) => name || [])
}

export const getSingingPoints = (name: string) =>
  listOrNone($cheeseApi({ url: '/questionInfoController/GetKnowledgePointName', data: { name } }))

interface ExerciseListQuery {
  page: number
  size: number
  KnowledgePointName: string
}

/**
 * Milliseconds, so 30 seconds.
 */
const FETCH_TIMEOUT = 30_000

const postExerciseForm = (fields: FieldsOf<'POST /questionBankController/ListQuestionBank'>) =>
  postBankForm(
    '/questionBankController/ListQuestionBank',
    { ...fields, SystemRelease: 1, QuestionTypeID: 5 },
    FETCH_TIMEOUT,
  )

/** Bypasses the request layer, so an expired session shows the server's message without redirecting to sign-in. */
export async function listSightSinging(page: number, size: number, knowledgePointID?: string) {
  // An empty id becomes undefined, which `postBankForm` leaves out of the form; an empty string
  // would be sent as a field.
  const { statusCode, data } = await postExerciseForm({ size, page, KnowledgePointID: knowledgePointID || undefined })
  return { statusCode, body: data as ResponseEnvelope<QuestionPage<SightSingingQuestion>> }
}

/** `KnowledgePointName` is one name, or several written as "['…','…']". */
export function getSightSingingQuestionList({ page, size, KnowledgePointName }: ExerciseListQuery) {
  // `postBankForm` writes the keys as they stand, so the index belongs to the field's name.
  const fields = {
    size,
    page,
    SectionID: 1,
    compositionType: 'KnowledgePointID',
    'KnowledgePointName[0]': KnowledgePointName,
  }
  return recordOf(
    runRequest<QuestionPage<SightSingingQuestion>>(() => postExerciseForm(fields)),
    'list',
  )
}
