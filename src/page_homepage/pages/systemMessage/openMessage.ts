/*
 * Opens the page that belongs to a tapped system message. A welcome message and the exam group
 * come first and ignore the catalogue's target; a message with no target opens nothing.
 */
import { messageTypes } from '@/common/notices/systemMessageCatalogue'
import { openTeacherApplication } from '@/common/profile/creatorCentre'
import { isTabRoute } from '@/routes'
import { openPage, switchTab } from '@/shell/pageStack'
import type { SystemMessage } from '@contract/notices'
import { messageGroups, typeOfMessage } from '@contract/notices/systemMessageTypes'

export async function openMessage(message: SystemMessage) {
  const type = typeOfMessage(message)
  const target = type && messageTypes[type].target
  if (type === 'welcome') {
    await openPage('page_homepage/pages/messagePage/systemFirst/systemFirst', { message: message.messageContent })
  } else if (message.bigMessageType === messageGroups.exam) {
    const page = await openPage('page_homepage/pages/exam-notification/exam-notification')
    // The message travels as an event on the opened page, so that page must exist first.
    page.emit('examNotification', { message })
  } else if (target === 'teacherApplication') await openTeacherApplication()
  else if (target) await (isTabRoute(target) ? switchTab(target) : openPage(target))
}
