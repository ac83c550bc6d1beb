/*
 * Lists, removes and saves posts through quiet requests. The caller's query is spread over the
 * list's defaults, so `isPublished` and `isDisplayed` are 1 unless the query sets them.
 */
import type { Attempt } from '@/utils/attempt'
import { recordOf, sendRequest } from '@/utils/request'
import type { FieldsOf } from '@contract/api'

export type PostQuery = FieldsOf<'POST /Publish/ListPublish'>

/** Screens ask the post store's `load`, which keeps the records. */
export const getPosts = (query: PostQuery) =>
  recordOf(
    sendRequest({
      url: '/Publish/ListPublish',
      data: { type: 'list', notInIdStr: '', isPublished: 1, isDisplayed: 1, ...query },
      isQuiet: true,
    }),
    'PublishEntityList',
  )

export const removePost = (id: number) => sendRequest({ url: '/Publish/RemovePublish', query: { id }, isQuiet: true })

/**
 * Leaves out the two fields that `savePost` sets to 0 itself, after spreading the post.
 */
export type NewPost = Omit<FieldsOf<'POST /Publish/SavePublish'>, 'fromPublishID' | 'isDisplayed'>

export const savePost = (post: NewPost, attempt: Attempt) =>
  sendRequest({
    url: '/Publish/SavePublish',
    data: { ...post, fromPublishID: 0, isDisplayed: 0 },
    attempt,
    isQuiet: true,
  })
