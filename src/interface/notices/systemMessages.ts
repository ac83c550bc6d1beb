import { $post, $submitForm, dataOf } from '@/utils/request'

/** With `type` 1 only the unread ones. */
export async function getSystemMessages(page: number, size: number, type?: 0 | 1) {
  const data = await dataOf($submitForm('/queryExaminationUserMsg', { page, size, type }))
  return data && (data.artExaminationAideMsgList ?? [])
}

export const markGroupRead = (type: number) => $submitForm('/setTypeMessageRead', { type })

export const markMessageRead = (id: number) => $post('/setMessageRead', { recordID: String(id) })
