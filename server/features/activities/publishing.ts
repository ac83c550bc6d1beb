/*
 * Takes in new activities and carries them through review. `submitActivity` checks the submission,
 * stores it as a draft or as pending, and hands a pending one's id to `submitForReview`. The
 * review's outcome comes back through `decide`, which sets the final state and sends the publisher
 * a message.
 */
import { randomInt } from 'node:crypto'
import { eq } from 'drizzle-orm'
import type contract from '@contract/activities'
import { now } from '../../kernel/clock'
import { columnsOf, db } from '../../kernel/database'
import { refuse, type Call } from '../../kernel/endpoint'
import { defineReview } from '../../kernel/jobs'
import { sendSystemMessage } from '../notices/systemMessages'
import { categoryNames } from './categories'
import { activities } from './tables'

type Submission = Call<(typeof contract)['POST /api/HuoDong/submit']>['fields']

/**
 * The order matters: the first missing text decides which message the user sees.
 */
const requiredTexts = [
  ['title', '请输入活动标题'],
  ['location', '请输入活动地点'],
  ['organizer', '请输入主办方'],
  ['description', '请输入活动简介'],
  ['content', '请输入活动详情'],
  ['coverImg', '请上传封面图'],
] as const

function requireComplete(submission: Submission) {
  // Trimming makes a text of spaces count as missing.
  for (const [field, missing] of requiredTexts) if (!submission[field]?.trim()) refuse(missing, 202)
  if (submission.endTime <= submission.startTime) refuse('结束时间必须晚于开始时间', 202)
  if (submission.enrollmentEndTime <= now()) refuse('报名截止时间已过，请重新选择', 202)
}

/**
 * The review passes the id as a string, hence `Number`. If no row matches, `returning` yields
 * nothing and no message is sent.
 */
const decide = (state: 'Approved' | 'Rejected', message: 'activityApproved' | 'activityRefused') => (id: string) => {
  const decided = db
    .update(activities)
    .set({ state })
    .where(eq(activities.id, Number(id)))
    .returning()
    .get()
  if (decided) sendSystemMessage(decided.publisher, message)
}

const submitForReview = defineReview('activity', {
  approve: decide('Approved', 'activityApproved'),
  refuse: decide('Rejected', 'activityRefused'),
})

/** Yields the new activity's id. */
export function submitActivity(submission: Submission, publisher: string) {
  // Named fields are taken out so that `details` holds just what may go into columns of the same
  // name.
  const {
    status,
    visibility: _onlyPublic,
    autoApprove: _ignored,
    requireCheckIn,
    checkInStartTime,
    checkInEndTime,
    checkInRadius,
    ...details
  } = submission
  const isDraft = status === '0'
  // Drafts may be incomplete, but the category check below applies to them too.
  if (!isDraft) requireComplete(submission)
  if (details.categoryId !== undefined && !categoryNames.has(details.categoryId)) refuse('活动分类不存在', 202)

  // The upper bound is exclusive, so codes run from 100000 to 999999 and have six digits without a
  // leading zero. Missing check-in times fall back to the activity's own.
  const checkIn = {
    code: String(randomInt(100_000, 1_000_000)),
    opensAt: checkInStartTime ?? details.startTime,
    closesAt: checkInEndTime ?? details.endTime,
    radius: checkInRadius,
  }
  const { id } = db
    .insert(activities)
    .values({
      ...columnsOf(activities, details),
      publisher,
      state: isDraft ? 'Draft' : 'Pending',
      checkIn: requireCheckIn ? checkIn : null,
      createdAt: now(),
    })
    .returning({ id: activities.id })
    .get()
  // Must follow the insert, which assigns the id.
  if (!isDraft) submitForReview(id)
  return id
}
