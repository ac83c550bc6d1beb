/*
 * Lists topics, adds one and counts a view, all quietly. The query overrides the default paging:
 * `{ page: 3 }` asks for page 3 at size 10.
 */
import { recordOf, sendRequest } from '@/utils/request'
import type { FieldsOf } from '@contract/api'

export const getTopics = (query: FieldsOf<'POST /Publish/ListHashtag'>) =>
  recordOf(
    sendRequest({ url: '/Publish/ListHashtag', data: { page: 1, size: 10, ...query }, isQuiet: true }),
    'HashtagEntityList',
  )

export const countTopicView = (id: string) =>
  sendRequest({ url: '/Publish/AddViewCount', query: { id }, isQuiet: true })

export const addTopic = (hashtagString: string) =>
  sendRequest({ url: '/Publish/AddHashtag', query: { hashtagString }, isQuiet: true })
