import { and, desc, eq } from 'drizzle-orm'
import contract from '@contract/notices'
import { db } from '../../kernel/database'
import { implement, offsetOf, ok } from '../../kernel/endpoint'
import { defineTestSetter } from '../../kernel/testControls'
import { addSystemMessage, type NewMessage } from './systemMessages'
import { systemMessages, unreadCounts } from './tables'

defineTestSetter('systemMessages', (userCode, messages: NewMessage[]) => {
  db.delete(systemMessages).where(eq(systemMessages.userCode, userCode)).run()
  for (const message of messages) addSystemMessage(userCode, message)
})
defineTestSetter('unreadNotices', (userCode, counts: object) => {
  db.delete(unreadCounts).where(eq(unreadCounts.userCode, userCode)).run()
  db.insert(unreadCounts)
    .values({ ...counts, userCode })
    .run()
})

export default implement(contract, {
  'POST /queryAllMsgCount': ({ user }) => {
    const row = db.select().from(unreadCounts).where(eq(unreadCounts.userCode, user.userCode)).get()
    const { sumCount = 0, likeMsgCount = 0, userMsgCount = 0, commentMsgCount = 0 } = row ?? {}
    const totalMsgCount = sumCount + likeMsgCount + userMsgCount + commentMsgCount
    return ok({ totalMsgCount, sumCount, likeMsgCount, userMsgCount, commentMsgCount })
  },
  'POST /queryExaminationUserMsg': ({ fields: { page, size, type }, user }) => {
    const rows = db
      .select()
      .from(systemMessages)
      .where(and(eq(systemMessages.userCode, user.userCode), type === '1' ? eq(systemMessages.isRead, 0) : undefined))
      .orderBy(desc(systemMessages.creatTime))
      .limit(size)
      .offset(offsetOf(page, size))
      .all()
    return ok({ artExaminationAideMsgList: rows.map(({ details, ...row }) => ({ ...row, ...details })) })
  },
  'POST /setTypeMessageRead': ({ fields, user }) => {
    db.update(systemMessages)
      .set({ isRead: 1 })
      .where(and(eq(systemMessages.userCode, user.userCode), eq(systemMessages.bigMessageType, fields.type)))
      .run()
    return ok()
  },
})
