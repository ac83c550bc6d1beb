import { EXAM_GROUP } from '@/common/notices/readGroups'
import { messageTypes } from '@/common/notices/systemMessageCatalogue'
import { isUserCertified } from '@/interface/account/identity'
import { isTabRoute } from '@/routes'
import { openPage, switchTab } from '@/shell/pageStack'
import type { SystemMessage } from '@contract/notices'

const WELCOME = 18

/** The application's page by its state: the form, or the wait for the review. */
const applicationSteps: Record<string, number> = { '-100': 1, '-1': 1, 0: 2 }

async function gotoTeacher() {
  const reply = await isUserCertified().catch((error) => console.error('API 请求失败:', error))
  if (reply?.code !== 200) return
  const showPages = applicationSteps[reply.data]
  if (showPages) await openPage('page_homepage/pages/authentication/authentication', { certifiedType: 289, showPages })
  else if (Number(reply.data) === 1) await openPage('pages/teacherChechIn/teacherChechIn')
}

export async function openMessage(message: SystemMessage) {
  const target = messageTypes[message.messageType]?.target
  if (message.messageType === WELCOME) {
    await openPage('page_homepage/pages/messagePage/systemFirst/systemFirst', { message: message.messageContent })
  } else if (message.bigMessageType === EXAM_GROUP) {
    const page = await openPage('page_homepage/pages/exam-notification/exam-notification')
    page.emit('examNotification', { message })
  } else if (target === 'teacherApplication') await gotoTeacher()
  else if (target) await (isTabRoute(target) ? switchTab(target) : openPage(target))
}
