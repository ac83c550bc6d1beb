/*
 * Combines a message with its catalogue entry. A type the catalogue doesn't know is logged and
 * still shown, with the server's own text.
 */
import type { SystemMessage } from '@contract/notices'
import { typeOfMessage } from '@contract/notices/systemMessageTypes'
import { asRuns, messageTypes, parentTypes, system } from './systemMessageCatalogue'

/** A notification as screens show it: with title, icon, group name, and its text as runs. */
export function formatSystemMessage<Message extends SystemMessage>(message: Message) {
  const type = typeOfMessage(message)
  if (!type) {
    console.warn(`未找到消息配置: messageId=${message.messageType}`)
    return {
      ...message,
      ...system,
      title: '未知消息',
      category: '其他',
      content: [{ text: message.messageContent ?? '' }],
    }
  }
  const { title, look, content } = messageTypes[type]
  // `||` skips a `parentID` that is missing, 0 or not a number.
  const category = parentTypes[Number(message.parentID) || message.bigMessageType || 0] ?? '未知类型'
  // The message is spread first, so catalogue values replace fields of the same name.
  return { ...message, ...look, title, category, content: asRuns(content, message) }
}
