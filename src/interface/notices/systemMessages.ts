import { $submitForm } from '@/utils/request'

export interface ExamOfMessage {
  examinationName?: string
  startTime?: string
  /** In minutes. */
  totalTime?: number
  bigcategoryIDName?: string
  specialIDName?: string
  studentList?: { examinationUserCode: string; studentMarkSum?: number }[]
}

export interface SystemMessage {
  id: number
  messageType: number
  /** The group, under either name. */
  parentID?: number | string
  bigMessageType?: number
  messageContent?: string
  creatTime: string
  /** Days until the account expires. */
  remindTime?: number
  phone?: string
  artExamination?: ExamOfMessage
}

/** The latest notifications; of `type` 1, only the unread ones. */
export async function latestSystemMessages(size: number, type?: 1) {
  const reply = await $submitForm<{ artExaminationAideMsgList?: SystemMessage[] }>('/queryExaminationUserMsg', {
    page: 1,
    size,
    ...(type && { type }),
  })
  return reply?.data.artExaminationAideMsgList ?? []
}
