/*
 * Pages through a user's system messages and marks them read by group. The list is chosen by the
 * account's identity.
 */
import { accountOf } from '../kernel/accounts'
import { ok, page, type Endpoints } from '../kernel/endpoint'
import { perUser } from '../kernel/state'
import { systemMessagesFor } from '../seed/systemMessages'

const messages = perUser('systemMessages', (userCode) => systemMessagesFor(accountOf(userCode)?.identity))

export default {
  'POST /queryExaminationUserMsg': ({ fields, user }) => {
    // Type 1 asks for unread messages only; any other value lists read ones as well.
    const wanted = messages.of(user.userCode).filter(({ isRead }) => Number(fields.type) !== 1 || !isRead)
    return ok({ artExaminationAideMsgList: page(wanted, fields) })
  },
  /** Marks a group read. */
  'POST /setTypeMessageRead': ({ fields, user }) => {
    for (const message of messages.of(user.userCode)) {
      if (message.bigMessageType === Number(fields.type)) message.isRead = 1
    }
    return ok()
  },
} satisfies Endpoints
