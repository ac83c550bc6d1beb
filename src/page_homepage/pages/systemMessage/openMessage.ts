import { EXAM_GROUP } from '@/common/notices/readGroups'
import { messageTypes } from '@/common/notices/systemMessageCatalogue'
import { openTeacherApplication } from '@/common/profile/creatorCentre'
import { isTabRoute } from '@/routes'
import { openPage, switchTab } from '@/shell/pageStack'
import type { SystemMessage } from '@contract/notices'

const WELCOME = 18

export async function openMessage(message: SystemMessage) {
  const target = messageTypes[message.messageType]?.target
  if (message.messageType === WELCOME) {
    await openPage('page_homepage/pages/messagePage/systemFirst/systemFirst', { message: message.messageContent })
  } else if (message.bigMessageType === EXAM_GROUP) {
    const page = await openPage('page_homepage/pages/exam-notification/exam-notification')
    page.emit('examNotification', { message })
  } else if (target === 'teacherApplication') await openTeacherApplication()
  else if (target) await (isTabRoute(target) ? switchTab(target) : openPage(target))
}
