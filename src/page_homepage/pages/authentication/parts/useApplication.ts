/*
 * Holds the application form from the stored record to its submission. The loaded choices and the
 * identity lock form the context that both validation and the request body use. Submitting first
 * checks the consents and the fields, then the phone code, and only then sends the form, all
 * within one action that supplies the busy state.
 */
import { computed, reactive } from 'vue'
import { checkPhoneCode, sendArtPhoneCode, SmsCodeType } from '@/interface/account/security'
import { getCertificationTypes, getSpecialties } from '@/interface/dictionaries'
import { getMyPhone, submitApplication } from '@/interface/teacherApplication'
import { useCodeSender } from '@/mixins/account/codeSender'
import { useAction } from '@/mixins/action'
import { useFieldErrors } from '@/mixins/fieldErrors'
import { useLoaded } from '@/mixins/loaded'
import { changesOf, useUnsavedInput } from '@/mixins/unsavedInput'
import { showToast } from '@/shell/feedback'
import type { Attempt } from '@/utils/attempt'
import type { CertificateInfo } from '@contract/creator/application'
import { isMobile } from '@contract/phoneNumbers'
import { bodyOf, formFrom, problemsOf } from '../applicationForm'

export function useApplication(record: Partial<CertificateInfo>, certifiedType: string) {
  const authenticForm = reactive(formFrom(record))
  // The phone number fills itself in.
  useUnsavedInput(changesOf(() => ({ ...authenticForm, phoneNumber: '' })))
  const consents = reactive({ firstbox: false, secondbox: false })
  const sender = useCodeSender({
    purpose: SmsCodeType.PROVE,
    // A function, so that the number is read when needed and includes later changes to the form.
    receiver: () => authenticForm.phoneNumber,
    send: (phone) => sendArtPhoneCode(phone, SmsCodeType.PROVE),
    loading: '正在获取验证码',
  })
  const { isBusy, run } = useAction()

  // The fetched number replaces the one in the record, unless it is empty or the request fails.
  getMyPhone().then(
    (phoneNumber) => (authenticForm.phoneNumber = phoneNumber || authenticForm.phoneNumber),
    () => undefined,
  )
  const directions = useLoaded(async () => (await getCertificationTypes())?.filter(({ isHide }) => isHide === '0'))
  const specialties = useLoaded(getSpecialties)
  void directions.reload()
  void specialties.reload()

  // Ids become strings because the form holds its choices as strings and nameIn compares strictly.
  // Until the lists have loaded they are empty, so no choice passes validation.
  const context = computed(() => ({
    directions: directions.data.value?.map(({ id, value }) => ({ id: String(id), name: value })) ?? [],
    types: specialties.data.value?.map(({ ID, value }) => ({ id: String(ID), name: value })) ?? [],
    isIdentityLocked: record.realNameCheck === '1',
  }))
  const errors = useFieldErrors(() => problemsOf(authenticForm, context.value))

  const getCode = () => (isMobile(authenticForm.phoneNumber) ? sender.sendCode() : showToast('手机号码不正确'))

  async function checkCodeAndSubmit(attempt: Attempt) {
    const { phoneNumber, myCode } = authenticForm
    const checked = await checkPhoneCode(phoneNumber, myCode, SmsCodeType.PROVE, attempt)
    // A rejected code ends the attempt with the server's answer, and nothing is submitted.
    if (checked?.code !== 200) return checked
    // Stops only after the code has been accepted; a wrong one leaves the sender as it was.
    sender.stop()
    try {
      return await submitApplication({ ...(await bodyOf(authenticForm, context.value)), certifiedType }, attempt)
    } catch (error) {
      console.error('提交认证信息失败:', error)
      // Thrown again so that the action learns of the failure; the log alone would make it look
      // finished.
      throw error
    }
  }

  /** Resolves to whether the server has taken the application. */
  async function submitForm() {
    // The fields are checked only when both boxes are ticked, so a missing consent is reported
    // before any field.
    const problem = consents.firstbox && consents.secondbox ? errors.checkAll() : '请确保个选项框都已勾选！'
    if (problem) showToast(problem)
    // Gives false without starting the action if there is a problem.
    return !problem && run({ loading: '提交中...', send: checkCodeAndSubmit, failure: '提交失败，请重试' })
  }

  return { authenticForm, consents, directions, specialties, context, sender, isBusy, ...errors, getCode, submitForm }
}
