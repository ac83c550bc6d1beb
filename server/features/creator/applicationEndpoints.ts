/*
 * Serves the form with which a user applies to be certified as a teacher. The reading endpoints
 * return the account's phone number, the identity given for the real-name check and the last
 * application, merged so that the form can be filled in advance. Submitting checks the fields
 * against the account and the dictionaries, then the pictures and the phone code, and stores the
 * files and the application last.
 */
import * as v from 'valibot'
import contract, { type Identity } from '@contract/creator/application'
import { integer, list } from '@contract/fields'
import { MAX_CREATIVE_FIELDS } from '@contract/profile/limits'
import { implement, ok, parse, refuse } from '../../kernel/endpoint'
import { keepFile, withFiles } from '../../kernel/uploads'
import { provePhone, takeProof } from '../account/proofs'
import { certificateOf } from '../account/realName'
import { certificationTypes, specialties } from '../profile/dictionaries'
import { applicationOf, creativeFieldOf, submitApplication } from './applications'

const SMS_PURPOSE = '1'
const NO_CREATIVE_FIELD = '请选择主要创作内容'

/**
 * Broken JSON and an empty list are refused with the same message, as both mean that nothing
 * usable was chosen.
 */
const picks = v.pipe(
  v.string(),
  v.parseJson(undefined, NO_CREATIVE_FIELD),
  list(v.object({ subcategory: v.object({ id: integer() }) }), MAX_CREATIVE_FIELDS),
  v.nonEmpty(NO_CREATIVE_FIELD),
)

/** Only the ids are believed: the names, which other users will see, come from the dictionary. */
function creativeFieldsIn(json: string) {
  // Repeated ids count once: 101, 101, 102 becomes 101 and 102. A single unknown id refuses the
  // whole form.
  const ids = new Set(parse(picks, json).map(({ subcategory }) => subcategory.id))
  return [...ids].map((id) => creativeFieldOf(id) ?? refuse(NO_CREATIVE_FIELD))
}

/** What the user has sent for the real-name check. */
function checkedIdentityOf(userCode: string): Identity | undefined {
  const certificate = certificateOf(userCode)
  // A certificate without a name is treated as if there were none.
  if (!certificate?.name) return undefined
  const { name, idCardNub, portrait, national } = certificate
  return { name, idCardNub, idCardImg: { portrait, national } }
}

export default implement(contract, {
  'POST /user/getMyPhone': ({ user }) => ok(user.phoneNumber),

  'POST /api/CertifiedController/findUserAuthenticateList': ({ user }) => {
    const certificate = certificateOf(user.userCode)
    if (!certificate?.name) return ok({ list: [] })
    const { name, idCardNub, portrait, national, realNameCheck } = certificate
    const idCardImg = { portraitPicture: portrait, nationalPicture: national }
    return ok({ list: [{ name, idCardNub, idCardImg, realNameCheck }] })
  },

  'POST /api/CertifiedController/getMyCertificateInfo': ({ user: { userCode, phoneNumber } }) => {
    const realNameCheck = certificateOf(userCode)?.realNameCheck ?? '0'
    const identity = checkedIdentityOf(userCode)
    const application = applicationOf(userCode)
    // Without an application, what is known from the real-name check still comes back; null means
    // that there is neither.
    if (!application) return ok(identity ? { ...identity, phoneNumber, realNameCheck } : null)
    // A confirmed identity is spread over the submitted fields below and so replaces a name or
    // number typed into the form. An unconfirmed one is left out.
    const confirmed = realNameCheck === '1' ? identity : undefined
    const cerStauts = String(application.state)
    return ok({ ...application.submitted, ...confirmed, phoneNumber, realNameCheck, cerStauts })
  },

  'POST /api/CertifiedController/AuthenticateSubmit': async ({ fields, user, request, reply }) => {
    const { userCode, phoneNumber } = user
    const { name, sex, educationID, school, professionalName, street, adress, InvitationCode, wxNumber } = fields
    if (fields.phoneNumber !== phoneNumber) refuse('请输入当前账号绑定的手机号')
    // The name may stay empty once the real-name check has succeeded, since the confirmed name is
    // then shown in its place.
    if (!name.trim() && certificateOf(userCode)?.realNameCheck !== '1') refuse('请填写姓名')
    // Both sides or neither are accepted; one alone is not.
    const sides = [fields.idCardImg.portrait, fields.idCardImg.national].filter(Boolean)
    if (sides.length === 1) refuse('身份证照片需要同时上传人像面和国徽面')
    const direction = certificationTypes.find(({ id }) => id === fields.professionOneID) ?? refuse('请选择认证方向')
    const specialty = specialties.find(({ ID }) => ID === fields.ProfessionalType) ?? refuse('请选择专业认证类型')
    const creativeContent = creativeFieldsIn(fields.creativeContent)

    // The identity card comes first, and the addresses below are told apart by this order alone.
    const pictures = [...sides, ...fields.auxiliaryPicture].map((text) => Buffer.from(text, 'base64'))
    await withFiles(userCode, pictures, (files) => {
      if (files.some(({ type }) => !type.startsWith('image/'))) refuse('认证材料必须是图片，请重新选择')
      // The code is taken after every other check on the form, so that a mistake elsewhere doesn't
      // cost the user a new one. No file is kept before this point either.
      provePhone(reply, phoneNumber, SMS_PURPOSE, fields.myCode)
      takeProof(request, phoneNumber, SMS_PURPOSE)
      const addresses = files.map((picture) => keepFile(picture, userCode))
      // With two sides and three further pictures, addresses 0 and 1 are the card and 2 to 4 the
      // material. Without a card the slice is empty, both sides become empty strings and all
      // addresses are material.
      const [portrait = '', national = ''] = addresses.slice(0, sides.length)
      // The names of the direction, the specialty and the creative fields come from the
      // dictionaries, not from the request.
      submitApplication(userCode, {
        name,
        idCardNub: fields.idCardNub.toUpperCase(),
        idCardImg: { portrait, national },
        sex,
        educationID,
        school,
        professionalName,
        street,
        adress,
        professionOneID: String(direction.id),
        professionOneName: direction.value,
        ProfessionalType: String(specialty.ID),
        creativeContent,
        auxiliaryPicture: addresses.slice(sides.length),
        InvitationCode,
        wxNumber,
      })
    })
    return ok()
  },
})
