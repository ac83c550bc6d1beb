import { $submitForm } from '@/utils/request'

/** The latest notifications; of `type` 1, only the unread ones. */
export async function latestSystemMessages(size: number, type?: 1) {
  const reply = await $submitForm('/queryExaminationUserMsg', {
    page: 1,
    size,
    ...(type && { type }),
  })
  return reply?.data.artExaminationAideMsgList ?? []
}
