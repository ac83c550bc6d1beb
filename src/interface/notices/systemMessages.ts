/*
 * Reads system messages as a page or singly, and marks them read by type or by id.
 */
import { $post, $submitForm, dataOf, recordOf } from '@/utils/request'

/** With `type` 1 only the unread ones. */
export async function getSystemMessages(page: number, size: number, type?: 0 | 1) {
  const data = await dataOf($submitForm('/queryExaminationUserMsg', { page, size, type }))
  // Missing data is returned unchanged, so a caller can tell it from an empty list.
  return data && (data.artExaminationAideMsgList ?? [])
}

/** One message, with everybody in its exam. */
export const getSystemMessage = (recordID: number) =>
  recordOf($submitForm('/queryExaminationUserMsgOne', { recordID }), 'artExamination')

export const markGroupRead = (type: number) => $submitForm('/setTypeMessageRead', { type })

/**
 * The id is sent as text: 12 becomes `'12'`.
 */
export const markMessageRead = (id: number) => $post('/setMessageRead', { recordID: String(id) })
