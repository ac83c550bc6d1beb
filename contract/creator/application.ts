import * as v from 'valibot'
import { data, endpoint } from '../endpoint'
import { base64Picture, filledText, integer, list, oneOf, optionalText, paging, text } from '../fields'
import { MAX_SUPPORTING_PICTURES } from '../profile/limits'

/** A field that a teacher works in: a specialty and one of its branches. */
export interface CreativeField {
  category: { ID: number; value: string; memo: string }
  subcategory: { id: number; value: string }
}

export interface Identity {
  name: string
  idCardNub: string
  idCardImg: { portrait: string; national: string }
}

export interface ApplicationDetails {
  sex: string
  /** The education's name. */
  educationID: string
  school: string
  professionalName: string
  street: string
  adress: string
  /** The certification direction. */
  professionOneID: string
  professionOneName: string
  /** A specialty's id. */
  ProfessionalType: string
  creativeContent: CreativeField[] | string
  auxiliaryPicture: string[] | string
  InvitationCode: string
  wxNumber: string
}

/** The details are missing until the user has applied as a teacher. */
export interface CertificateInfo extends Identity, Partial<ApplicationDetails> {
  phoneNumber: string
  realNameCheck: string
  /** "0" under review, "1" approved, "-1" refused. */
  cerStauts?: string
}

export interface RealNameRecord {
  name: string
  idCardNub: string
  idCardImg: { portraitPicture: string; nationalPicture: string }
  /** "1" confirmed, "0" under review, "-1" refused. */
  realNameCheck: string
}

export default {
  'POST /user/getMyPhone': endpoint({}, data<string>()),
  'POST /api/CertifiedController/getMyCertificateInfo': endpoint({}, data<CertificateInfo | null>()),
  /** Only ever the asker's own record. */
  'POST /api/CertifiedController/findUserAuthenticateList': endpoint(
    { ...paging, userCode: optionalText(), isLookSelf: optionalText() },
    data<{ list: RealNameRecord[] }>(),
  ),
  /** Name, number and card are left out once the real name is confirmed. */
  'POST /api/CertifiedController/AuthenticateSubmit': endpoint(
    {
      name: optionalText(),
      idCardNub: v.pipe(optionalText(), v.regex(/^(\d{17}[\dXx])?$/, '身份证号码格式不正确')),
      idCardImg: v.nullish(v.object({ portrait: base64Picture, national: base64Picture }), {}),
      sex: oneOf('男', '女'),
      phoneNumber: text(20),
      myCode: text(12),
      educationID: optionalText(),
      educationName: optionalText(),
      school: optionalText(),
      professionalName: optionalText(),
      street: optionalText(128),
      adress: filledText(64, '请择省市区'),
      professionOneID: integer(),
      showProfessional: optionalText(),
      showProfessionalID: optionalText(),
      ProfessionalType: integer(),
      /** The JSON text of a list of `CreativeField`. */
      creativeContent: text(4000),
      auxiliaryPicture: v.nullish(list(base64Picture, MAX_SUPPORTING_PICTURES), []),
      InvitationCode: optionalText(),
      wxNumber: optionalText(),
      certifiedType: optionalText(),
    },
    data(),
    { once: true, maxBytes: 8 * 1024 ** 2 },
  ),
}
