/*
 * Carries the publishing form from its empty state to the object that is sent. The starting values
 * also define the form's type. Numbers stay text while they are typed and are checked as text;
 * only submissionOf turns them into numbers and computes the check-in times from the start time.
 * Dates are strings in one format throughout.
 */
import type { ActivitySubmission } from '@/interface/activities/activityApi'
import { dayjs } from '@/utils/timeUtils'
import type { ActivityAttachment } from '@contract/activities'

const TIME_FORMAT = 'YYYY-MM-DD HH:mm'

/** The fields that must be filled. */
const requiredFields = {
  title: { label: '活动标题', placeholder: '请输入活动标题', refusal: '请输入活动标题' },
  location: { label: '活动地点', placeholder: '请输入活动地点', refusal: '请输入活动地点' },
  maxEnrollment: { label: '活动人数', placeholder: '请输入最大人数', refusal: '请输入活动人数' },
  organizer: { label: '主办方', placeholder: '请输入主办方名称', refusal: '请输入主办方' },
  description: { label: '活动简介', placeholder: '请输入活动简介', refusal: '请输入活动简介' },
  content: { label: '活动详情', placeholder: '请输入活动详情', refusal: '请输入活动详情' },
  coverImg: { label: '活动封面', placeholder: '点击上传封面图', refusal: '请上传封面图' },
  visibility: { label: '可见范围', placeholder: '请选择可见范围', refusal: '请选择可见范围' },
}

type RequiredField = keyof typeof requiredFields

export const visibilityOptions = [{ value: 'Public', label: '公开' }]

/** The props of a field's control. */
export function fieldOf(field: RequiredField) {
  const { label, placeholder } = requiredFields[field]
  return { label, placeholder, required: true }
}

/**
 * The enrollment end starts at the opening minute, which is never later than now, so problemsOf
 * refuses it until a later time is set. categoryId is an empty string as long as there is no
 * category.
 */
export const emptyForm = (now: number) => ({
  title: '',
  categoryId: '' as number | '',
  startTime: dayjs(now).format(TIME_FORMAT),
  endTime: dayjs(now).add(1, 'day').format(TIME_FORMAT),
  enrollmentEndTime: dayjs(now).format(TIME_FORMAT),
  location: '',
  latitude: 0,
  longitude: 0,
  maxEnrollment: '',
  organizer: '',
  description: '',
  content: '',
  coverImg: '',
  tags: [] as string[],
  visibility: 'Public',
  files: [] as ActivityAttachment[],
  requireCheckIn: true,
  checkInBeforeStart: '10',
  checkInAfterStart: '0',
  checkInRadius: '500',
})

export type ActivityForm = ReturnType<typeof emptyForm>

/** The message of each wrong field, in the order of the form. */
export function problemsOf(form: ActivityForm, now: number) {
  // Only an empty value is refused. The texts ' ' and '0' are truthy and pass.
  const ifEmpty = (field: RequiredField) => (form[field] ? '' : requiredFields[field].refusal)
  const unless = (isValid: boolean, message: string) => (isValid ? '' : message)
  // The start and end times have the same width and put the largest unit first, so comparing them
  // as text orders them in time; equal minutes are refused. The head count needs just a leading
  // digit: '30人' passes, '约30' doesn't.
  return {
    title: ifEmpty('title'),
    endTime: unless(form.endTime > form.startTime, '结束时间必须晚于开始时间'),
    location: ifEmpty('location'),
    enrollmentEndTime: unless(dayjs(form.enrollmentEndTime).valueOf() > now, '报名截止时间已过，请重新选择'),
    maxEnrollment: ifEmpty('maxEnrollment') || unless(/^\s*\d/.test(form.maxEnrollment), '活动人数请填写数字'),
    organizer: ifEmpty('organizer'),
    visibility: ifEmpty('visibility'),
    description: ifEmpty('description'),
    content: ifEmpty('content'),
    coverImg: ifEmpty('coverImg'),
  }
}

/**
 * parseInt stops at the first character that is no digit: '30人' gives 30, while '米' gives NaN and
 * so the fallback. A 0 takes the fallback as well, so '0' with a fallback of 10 yields 10.
 */
const leadingNumber = (text: string, fallback = 0) => parseInt(text, 10) || fallback

export function submissionOf(form: ActivityForm, isDraft: boolean): ActivitySubmission {
  // The check-in texts are split off so that they are never sent as typed. They come back as times
  // and a number only if check-in is required; otherwise the spread of false adds no key at all.
  const { checkInBeforeStart, checkInAfterStart, checkInRadius, ...sentAsHeld } = form
  // A negative count goes back in time: 10 minutes before 2030-12-31 00:03 is 2030-12-30 23:53.
  const fromStart = (minutes: number) => dayjs(form.startTime).add(minutes, 'minute').format(TIME_FORMAT)
  return {
    ...sentAsHeld,
    categoryId: form.categoryId === '' ? null : form.categoryId,
    maxEnrollment: leadingNumber(form.maxEnrollment),
    ...(isDraft && { status: 0 }),
    autoApprove: false,
    ...(form.requireCheckIn && {
      checkInStartTime: fromStart(-leadingNumber(checkInBeforeStart, 10)),
      checkInEndTime: fromStart(leadingNumber(checkInAfterStart)),
      checkInRadius: leadingNumber(checkInRadius, 500),
    }),
  }
}
