/*
 * Derives a creator task's button text and progress from its fields. Completion decides the text
 * first, then the task's own text, then the table by ID.
 */
import { TaskId, type CreatorTask } from '@contract/creator/artScore'

/**
 * The completed count at which the invitation bar is full, whatever the task's target index says.
 */
export const PROGRESS_STEPS = 5

/**
 * Consulted only if a task brings no text of its own; an ID without a row reads 去完成.
 */
const buttonTexts: Record<number, string> = {
  [TaskId.signIn]: '签到',
  [TaskId.publishCourse]: '发布',
  [TaskId.rate]: '去评分',
  [TaskId.invite]: '去邀请',
}

export const getTaskButtonText = ({ IsCompleted, TaskIocnName, TaskID }: CreatorTask) =>
  IsCompleted ? '已完成' : TaskIocnName || (buttonTexts[TaskID] ?? '去完成')

/** In per cent. Only the invitations fill their bar. */
export const calculateProgress = ({ TaskID, TaskTargetIndex, CompletedCount }: CreatorTask) =>
  TaskID === TaskId.invite && TaskTargetIndex && CompletedCount <= PROGRESS_STEPS
    ? (100 * CompletedCount) / PROGRESS_STEPS
    : 0
