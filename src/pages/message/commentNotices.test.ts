/*
 * Checks where an answer to a notice is posted.
 */
import { expect, it } from 'vitest'
import type { CommentNotice } from '@contract/notices'
import { recipientOf } from './commentNotices'

/**
 * The base case is comment 40 on post 7; each row changes only the fields that matter to it.
 */
const notice = { id: 40, publishID: 7, isType: 2, commentType: 1, fromCommentID: 0 }

it.each([
  ['a comment goes under it', {}, { workType: 'post', commentId: 40 }],
  ['a reply goes under its comment', { fromCommentID: 12 }, { workType: 'post', commentId: 12 }],
  ['a mention in a post goes under the post', { isType: 1 }, { workType: 'post', commentId: undefined }],
  ['a mention in a comment goes into its thread', { isType: 1, fromCommentID: 40 }, { commentId: 40 }],
  ["a course's comment goes to the course", { commentType: 2 }, { workType: 'course', commentId: 40 }],
])('an answer to %s', (_name, change, recipient) => {
  // A partial match, so the author and name that the fixture lacks are ignored.
  expect(recipientOf({ ...notice, ...change } as CommentNotice)).toMatchObject({ workId: 7, ...recipient })
})
