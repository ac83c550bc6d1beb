/*
 * Stores system messages for a reader and deletes those tied to an exam.
 */
import { and, eq } from 'drizzle-orm'
import { messageGroups, systemMessageTypes, type SystemMessageType } from '@contract/notices/systemMessageTypes'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { systemMessages, type StoredDetails } from './tables'

export function sendSystemMessage(
  userCode: string,
  type: SystemMessageType,
  details: StoredDetails = {},
  { createdAt = now(), isRead = false, examId }: { createdAt?: number; isRead?: boolean; examId?: number } = {},
) {
  // Both stored numbers come from the contract's table, so callers name only the type and the
  // group cannot disagree with it.
  const { number: messageType, group } = systemMessageTypes[type]
  db.insert(systemMessages)
    .values({ userCode, messageType, bigMessageType: messageGroups[group], details, createdAt, isRead, examId })
    .run()
}

/** Everybody's, or one reader's. */
export function deleteExamMessages(examId: number, reader?: string) {
  // Drizzle's and() drops an undefined condition, so without a reader the exam id alone selects
  // the rows.
  const ofReader = reader ? eq(systemMessages.userCode, reader) : undefined
  db.delete(systemMessages)
    .where(and(eq(systemMessages.examId, examId), ofReader))
    .run()
}
