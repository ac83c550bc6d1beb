import { $cheeseApi, type Reply, type ResponseEnvelope } from '@/utils/request'
import type { QuestionPage, SightSingingQuestion } from '@contract/questions/records'
import { postBankForm } from './bankForm'

/** Returns an empty list on any failure or malformed response. */
async function listOf<Item>(sent: Reply<Item[]>) {
  const reply = await sent.catch(() => undefined)
  return reply?.code === 200 && Array.isArray(reply.data) ? reply.data : []
}

export const getTrainingCategories = async () => {
  const sightSinging = { bigCategoryID: '1', sectionID: '1' }
  const list = await listOf($cheeseApi({ url: '/questionInfoController/GetTrainInfo', data: sightSinging }))
  return list.flatMap(({ knowledge_point_name: name }) => name || [])
}

export const getSingingPoints = (name: string) =>
  listOf($cheeseApi({ url: '/questionInfoController/GetKnowledgePointName', data: { name } }))

const FETCH_TIMEOUT = 30_000

/** Bypasses the request layer, so an expired session shows the server's message without redirecting to sign-in. */
export async function listSightSinging(page: number, size: number, knowledgePointID?: string) {
  const { statusCode, data } = await postBankForm(
    '/questionBankController/ListQuestionBank',
    { size, page, SystemRelease: 1, QuestionTypeID: 5, KnowledgePointID: knowledgePointID || undefined },
    FETCH_TIMEOUT,
  )
  return { statusCode, body: data as ResponseEnvelope<QuestionPage<SightSingingQuestion>> }
}
