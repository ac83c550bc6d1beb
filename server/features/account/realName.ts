/*
 * Takes a user's real name, card number and two card pictures, stores them as one certificate per
 * user and hands it to review. The certificate waits with the state 0 until the review sets 1 for
 * approved or -1 for refused. The user's code links the row, the pictures and the review.
 */
import { eq } from 'drizzle-orm'
import { realName } from '@contract/account'
import type { Identity } from '@contract/creator/application'
import { db } from '../../kernel/database'
import { file, implement, ok, refuse } from '../../kernel/endpoint'
import { defineReview } from '../../kernel/jobs'
import { defineTestSetter } from '../../kernel/testControls'
import { deleteUpload, keepFile, withFiles } from '../../kernel/uploads'
import { identityCard } from '../../media/pictures/identityCard'
import { certificates } from './tables'

export const certificateOf = (userCode: string) =>
  db.select().from(certificates).where(eq(certificates.userCode, userCode)).get()

/**
 * On a second save only the given columns change, so a decision leaves name and pictures as they
 * were.
 */
const saveCertificate = (userCode: string, values: Partial<typeof certificates.$inferInsert>) =>
  db
    .insert(certificates)
    .values({ ...values, userCode })
    .onConflictDoUpdate({ target: certificates.userCode, set: values })
    .run()

/** With its pictures. */
export function removeCertificate(userCode: string) {
  // The deleted row is returned because it holds the only references to the pictures used here.
  const removed = db.delete(certificates).where(eq(certificates.userCode, userCode)).returning().get()
  if (removed) [removed.portrait, removed.national].forEach(deleteUpload)
}

const decide = (realNameCheck: string) => (userCode: string) => {
  // A decision counts only while the certificate waits. If it was removed meanwhile, as by a
  // cancellation, nothing is written; without this check the save would insert a new row.
  if (certificateOf(userCode)?.realNameCheck === '0') saveCertificate(userCode, { realNameCheck })
}

const submitForReview = defineReview('realName', { approve: decide('1'), refuse: decide('-1') })

defineTestSetter('realNameCheck', (userCode, value) => saveCertificate(userCode, { realNameCheck: String(value) }))
defineTestSetter('certificate', (userCode, { name, idCardNub, idCardImg }: Identity) =>
  saveCertificate(userCode, { name, idCardNub, ...idCardImg }),
)

export default implement(realName, {
  'POST /api/CertifiedController/realNameAuthenticate': async ({ fields, user: { userCode } }) => {
    const pictures = [fields.idcardImg.portrait, fields.idcardImg.national].map((text) => Buffer.from(text, 'base64'))
    // Buffer.from skips characters that aren't base64 instead of throwing, so unusable text can
    // end up as an empty buffer and is refused here.
    if (pictures.some(({ length }) => !length)) refuse('请上传身份证照片', 202)
    await withFiles(userCode, pictures, (files) => {
      if (files.some(({ type }) => !type.startsWith('image/'))) refuse('身份证照片必须是图片，请重新选择', 202)
      // Comes after the type check, so a refused picture leaves the earlier certificate alone, and
      // before the save, which would overwrite the references to the old pictures.
      removeCertificate(userCode)
      const [portrait, national] = files.map((picture) => keepFile(picture, userCode))
      const identity = { name: fields.name, idCardNub: fields.idCardNub.toUpperCase() }
      // The state must be 0 before the review starts, or decide would ignore the outcome.
      saveCertificate(userCode, { ...identity, portrait, national, realNameCheck: '0' })
      submitForReview(userCode)
    })
    return ok(undefined, '实名认证提交成功')
  },
  'GET /identityCard/:side': ({ fields }) => file('image/svg+xml', identityCard(fields.side === 'portrait')),
})
