/*
 * Checks the finished text, score and group name of system messages by passing sparse ones through
 * `formatSystemMessage`. `textOf` joins the runs into one string, so a case can show both wording
 * and marking at a glance. The cases lean towards missing fields, because those decide between the
 * fallback texts.
 */
import { expect, test, vi } from 'vitest'
import { setStorage } from '@/shell/storage'
import type { SystemMessage } from '@contract/notices'
import { messageGroups, systemMessageTypes, type SystemMessageType } from '@contract/notices/systemMessageTypes'
import { formatSystemMessage } from './systemMessages'

/**
 * The defaults come first, so a case overrides just the fields it is about. The cast lets cases
 * leave out fields or give them odd types.
 */
const format = (message: object) =>
  formatSystemMessage({
    id: 1,
    creatTime: '2026-12-26 09:05:00',
    messageType: systemMessageTypes.root.number,
    ...message,
  } as SystemMessage)

/** Marked runs stand between brackets. */
const textOf = (type: SystemMessageType, message: object = {}) =>
  format({ messageType: systemMessageTypes[type].number, ...message })
    .content.map((run) => ('mark' in run && run.mark ? `[${run.text}]` : run.text))
    .join('')

// The markup case makes sure that a name with tags and "$1" comes through unchanged, as it would
// not if it were used as a replacement pattern.
test.each<[string, SystemMessageType, object, string]>([
  [
    'an exam without a name',
    'examStartsSoon',
    {},
    '您有一场[未知考试]考试将在[未知时间]开始，考试时长[0]分钟，请提前做好准备。请注意考试时间，祝您考试顺利！',
  ],
  [
    'signs of markup',
    'examEndsSoon',
    { artExamination: { examinationName: '<b>&$1' } },
    '距离[<b>&$1]考试结束仅剩[10分钟]，请合理安排剩余时间，确保按时提交。',
  ],
  [
    'no telephone',
    'accountExpires',
    { remindTime: 3 },
    '您好！您的账号将在[3天]后到期，请及时续费以确保服务不受影响。如有疑问，请联系客服：暂无联系方式',
  ],
  [
    'a reason',
    'teacherRefused',
    { messageContent: '照片模糊' },
    '很抱歉，您的艺术教师认证未通过审核。原因：照片模糊。如需帮助，请联系客服。',
  ],
  ['no reason', 'videoRefused', {}, '很抱歉，您上传的视频未通过审核。如需帮助，请联系客服。'],
  ['no score', 'examScored', {}, '尊敬的考生，您的考试成绩已出。感谢您的参与，继续加油！'],
])('the text of a message with %s', (_what, type, message, text) => {
  expect(textOf(type, message)).toBe(text)
})

test("a score is the reader's own", () => {
  setStorage('userInfo', { userCode: '100101' })
  // Another student comes first, so taking the first entry of the list would fail.
  const studentList = [
    { examinationUserCode: '7', studentMarkSum: 60 },
    { examinationUserCode: '100101', studentMarkSum: 91.5 },
  ]
  expect(textOf('examScored', { artExamination: { studentList } })).toContain('成绩已出：[91.5分]。')
})

test("the group comes from either field; an unknown type shows the server's text", () => {
  // A `parentID` of 0 counts as absent, so `bigMessageType` decides. In the next check both are
  // set, and `parentID` wins although it is a string.
  expect(format({ parentID: 0, bigMessageType: messageGroups.creator }).category).toBe('创作小管家')
  expect(format({ parentID: String(messageGroups.system), bigMessageType: messageGroups.exam }).category).toBe(
    '系统通知',
  )
  const warn = vi.spyOn(console, 'warn').mockReturnValue()
  expect(format({ messageType: 5, messageContent: '停机维护' })).toMatchObject({
    title: '未知消息',
    category: '其他',
    content: [{ text: '停机维护' }],
  })
  expect(warn).toHaveBeenCalled()
})
