/*
 * Registers two test controls that put one user's notices into a requested state. One replaces the
 * user's system messages with given rows; the other reaches the wanted unread counts through
 * sendSystemMessage, notify and follow. Both deal with the user's old rows first, so that these do
 * not add to the outcome.
 */
import { eq, ne } from 'drizzle-orm'
import type { SystemMessage, UnreadMessageCounts } from '@contract/notices'
import { db } from '../../kernel/database'
import { accounts } from '../../kernel/tables'
import { defineTestSetter } from '../../kernel/testControls'
import { PRINCIPAL, STUDENT } from '../account/demoAccounts'
import { follow } from '../follows/graph'
import { follows } from '../follows/tables'
import { notify } from './interactions'
import { sendSystemMessage } from './systemMessages'
import { interactions, systemMessages } from './tables'

/**
 * A missing count means no calls.
 */
const repeat = (times: number | undefined, work: () => void) => Array.from({ length: times ?? 0 }, work)

defineTestSetter('systemMessages', (userCode, messages: SystemMessage[]) => {
  db.delete(systemMessages).where(eq(systemMessages.userCode, userCode)).run()
  // The given id is dropped, so the database numbers the rows anew; fields without a column in
  // this insert end up in details.
  for (const { id, messageType, bigMessageType, creatTime, isRead, ...details } of messages) {
    const createdAt = new Date(creatTime).getTime()
    db.insert(systemMessages)
      .values({ userCode, messageType, bigMessageType, createdAt, isRead: Boolean(isRead), details })
      .run()
  }
})

/** Marks everything read, then adds as many unread notices as the counts ask for. */
defineTestSetter('unreadNotices', (userCode, counts: Partial<UnreadMessageCounts>) => {
  for (const table of [systemMessages, interactions])
    db.update(table).set({ isRead: true }).where(eq(table.userCode, userCode)).run()
  db.delete(follows).where(eq(follows.followee, userCode)).run()
  // The student hears from the principal and anybody else from the student, so reader and actor
  // differ.
  const onPost = { userCode, actor: userCode === STUDENT ? PRINCIPAL : STUDENT, workType: 'post', workId: 1 } as const
  repeat(counts.sumCount, () => sendSystemMessage(userCode, 'signInReminder'))
  repeat(counts.likeMsgCount, () => notify({ ...onPost, kind: 'like' }))
  repeat(counts.commentMsgCount, () => notify({ ...onPost, kind: 'comment', content: '很好听' }))
  // Asking for more followers than there are other accounts yields only those that exist.
  const fans = db
    .select()
    .from(accounts)
    .where(ne(accounts.userCode, userCode))
    .limit(counts.userMsgCount ?? 0)
    .all()
  for (const fan of fans) follow(fan.userCode, userCode)
})
