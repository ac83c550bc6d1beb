import { db } from '../../kernel/database'
import { systemMessages } from './tables'

export type NewMessage = Pick<
  typeof systemMessages.$inferInsert,
  'messageType' | 'bigMessageType' | 'creatTime' | 'isRead'
>

export function addSystemMessage(
  userCode: string,
  { messageType, bigMessageType, creatTime, isRead, ...details }: NewMessage,
) {
  db.insert(systemMessages).values({ userCode, messageType, bigMessageType, creatTime, isRead, details }).run()
}
