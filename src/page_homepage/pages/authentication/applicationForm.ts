import { creativeFieldsOf, readList } from '@/common/profile/profileTexts'
import type { ApplicationBody } from '@/interface/teacherApplication'
import { isIdentityNumber, isSmsCode } from '@/utils/contact'
import { formatUrls } from '@/utils/format'
import { compressImage } from '@/utils/imageCompression'
import { getImageTobase64_url } from '@/utils/tool'
import type { CertificateInfo } from '@contract/creator/application'

export interface Option {
  id: string
  name: string
}

export type ApplicationForm = ReturnType<typeof formFrom>

/** The form as the stored record fills it. Pictures are addresses or local paths; the two choices are ids. */
export const formFrom = (record: Partial<CertificateInfo>) => ({
  name: record.name ?? '',
  sex: record.sex || '男',
  phoneNumber: record.phoneNumber ?? '',
  myCode: '',
  idCardNub: record.idCardNub ?? '',
  idCardImg: { portrait: '', national: '', ...record.idCardImg },
  educationID: record.educationID ?? null,
  school: record.school ?? '',
  professionalName: record.professionalName ?? '',
  street: record.street ?? '',
  adress: record.adress ?? '',
  professionOneID: String(record.professionOneID ?? ''),
  ProfessionalType: String(record.ProfessionalType ?? ''),
  creativeContent: creativeFieldsOf(record.creativeContent) ?? [],
  auxiliaryPicture: formatUrls(readList(record.auxiliaryPicture)),
  InvitationCode: record.InvitationCode ?? '',
  wxNumber: record.wxNumber ?? '',
})

export interface FormContext {
  directions: Option[]
  types: Option[]
  /** The confirmed name, number and card can't be changed, and are not sent. */
  isIdentityLocked: boolean
}

export const nameIn = (options: Option[], id: string) => options.find((option) => option.id === id)?.name ?? ''

const unless = (isValid: unknown, message: string) => (isValid ? '' : message)

/** The message of each wrong field, in the order of the form. */
export function problemsOf(form: ApplicationForm, { directions, types, isIdentityLocked }: FormContext) {
  const { name, phoneNumber, myCode, idCardNub, idCardImg } = form
  const unlessLocked = (problem: string) => (isIdentityLocked ? '' : problem)
  return {
    name: unlessLocked(unless(name, '请填写姓名') || unless(/^[\p{Script=Han}·]+$/u.test(name), '姓名必须为中文')),
    phoneNumber: unless(phoneNumber, '请填写手机号码') || unless(/^\d{11}$/.test(phoneNumber), '手机号码格式不正确'),
    myCode: unless(myCode, '请输入验证码') || unless(isSmsCode(myCode), '验证码为6位数字'),
    idCardNub: unlessLocked(unless(!idCardNub || isIdentityNumber(idCardNub), '身份证号码格式不正确')),
    idCardImg: unlessLocked(
      unless(!idCardImg.portrait === !idCardImg.national, '身份证照片需要同时上传人像面和国徽面'),
    ),
    adress: unless(form.adress, '请择省市区'),
    professionOneID: unless(nameIn(directions, form.professionOneID), '请选择认证方向'),
    ProfessionalType: unless(nameIn(types, form.ProfessionalType), '请选择专业认证类型'),
    creativeContent: unless(form.creativeContent.length, '请选择主要创作内容'),
  }
}

/** Eleven of them fit the largest body that the server takes. */
const MAX_PICTURE_KB = 500

/** What can't be drawn here is sent as it is. */
const encodePicture = async (path: string) =>
  path && getImageTobase64_url(await compressImage(path, { maxSize: MAX_PICTURE_KB }).catch(() => path))

/** Rejects when a picture can't be read. */
export async function bodyOf(form: ApplicationForm, context: FormContext): Promise<ApplicationBody> {
  const { name, idCardNub, idCardImg, ...details } = form
  const identity = !context.isIdentityLocked && {
    name,
    idCardNub,
    idCardImg: { portrait: await encodePicture(idCardImg.portrait), national: await encodePicture(idCardImg.national) },
  }
  return {
    ...details,
    ...identity,
    educationName: form.educationID ?? undefined,
    showProfessional: nameIn(context.types, form.ProfessionalType),
    showProfessionalID: form.ProfessionalType,
    creativeContent: JSON.stringify(form.creativeContent),
    auxiliaryPicture: await Promise.all(form.auxiliaryPicture.map(encodePicture)),
  }
}
