import { randomInt } from 'node:crypto'
import { eq } from 'drizzle-orm'
import type contract from '@contract/activities'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { refuse, type Call } from '../../kernel/endpoint'
import { defineReview } from '../../kernel/jobs'
import { sendSystemMessage } from '../notices/systemMessages'
import { categoryNames } from './categories'
import { activities } from './tables'

type Submission = Call<(typeof contract)['POST /api/HuoDong/submit']>['fields']

const requiredTexts = [
  ['title', '请输入活动标题'],
  ['location', '请输入活动地点'],
  ['organizer', '请输入主办方'],
  ['description', '请输入活动简介'],
  ['content', '请输入活动详情'],
  ['coverImg', '请上传封面图'],
] as const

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

const checkInOf = (submission: Submission) => ({
  code: String(randomInt(100_000, 1_000_000)),
  opensAt: submission.checkInStartTime ?? submission.startTime,
  closesAt: submission.checkInEndTime ?? submission.endTime,
  radius: submission.checkInRadius,
})

/** Yields the new activity's id. */
export function submitActivity(submission: Submission, publisher: string) {
  const isDraft = submission.status === '0'
  for (const [field, missing] of isDraft ? [] : requiredTexts) if (!submission[field]?.trim()) refuse(missing, 202)
  if (submission.categoryId !== undefined && !categoryNames.has(submission.categoryId)) refuse('活动分类不存在', 202)

  const { id } = db
    .insert(activities)
    .values({
      ...submission,
      publisher,
      state: isDraft ? 'Draft' : 'Pending',
      checkIn: submission.requireCheckIn ? checkInOf(submission) : null,
      createdAt: now(),
    })
    .returning({ id: activities.id })
    .get()
  if (!isDraft) submitForReview(id)
  return id
}
