import { request } from '@/shell/network'
import { sessionToken } from '@/utils/session'
import { multipart } from './practice'
import { $baseURL, $cheeseApi, type ResponseEnvelope } from './untyped'

export interface SightSingingQuestion {
  id: number | string
  /** What follows the last "_" is the number shown. */
  questionID?: string
  sectionIDName: string
  difficulty: number
  /** URI-encoded. */
  contentSummary: string
  sheet_musicUrl?: string
  knowledgePointIDName?: string
  creatTime?: string
}

export interface KnowledgePoint {
  KnowledgePointID: string | number
  KnowledgePointName: string
}

/** Returns an empty list on any failure or malformed response. */
async function listOf<Item>(url: string, data: object) {
  const reply = await $cheeseApi<Item[]>({ url, data }).catch(() => undefined)
  return reply?.code === 200 && Array.isArray(reply.data) ? reply.data : []
}

export const getTrainingCategories = async () => {
  const sightSinging = { bigCategoryID: '1', sectionID: '1' }
  const list = await listOf<{ knowledge_point_name?: string }>('/questionInfoController/GetTrainInfo', sightSinging)
  return list.flatMap(({ knowledge_point_name: name }) => name || [])
}

export const getSingingPoints = (name: string) =>
  listOf<KnowledgePoint>('/questionInfoController/GetKnowledgePointName', { name })

interface QuestionPage {
  list?: SightSingingQuestion[]
  totalRows?: number
}

const FETCH_TIMEOUT = 30_000

/** Bypasses the request layer, so an expired session shows the server's message without redirecting to sign-in. */
export async function listSightSinging(page: number, size: number, knowledgePointID?: string | number) {
  const point: Record<string, string | number> = knowledgePointID ? { KnowledgePointID: knowledgePointID } : {}
  const { data: form, header } = multipart({ size, page, SystemRelease: 1, QuestionTypeID: 5, ...point })
  const { statusCode, data } = await request({
    url: `${$baseURL}/questionBankController/ListQuestionBank`,
    method: 'POST',
    data: form,
    header: { ...header, Authorization: sessionToken() },
    timeout: FETCH_TIMEOUT,
  })
  return { statusCode, body: data as ResponseEnvelope<QuestionPage> }
}
