/*
 * Checks the form's validation and the body built from it, starting from a record that yields a
 * valid form. Each case spreads its changes over that form and expects the first message, or none.
 */
import { expect, test } from 'vitest'
import { bodyOf, formFrom, problemsOf, type ApplicationForm } from './applicationForm'

/**
 * The choices are valid only if their ids are listed here, which is why direction '9' fails below.
 */
const context = {
  directions: [{ id: '1', name: '音乐教师' }],
  types: [{ id: '3', name: '钢琴' }],
  isIdentityLocked: false,
}
const pick = { category: { ID: 3, value: '钢琴', memo: '' }, subcategory: { id: 301, value: '古典钢琴' } }
const record = {
  name: '阿依古丽·买买提',
  phoneNumber: '13800000101',
  adress: '湖北省-武汉市-武昌区',
  professionOneID: '1',
  ProfessionalType: '3',
  creativeContent: JSON.stringify([pick]),
}
/**
 * A record never fills in the code, so it is added here to make the form valid.
 */
const valid = { ...formFrom(record), myCode: '123456' }

test.each<[Partial<ApplicationForm>, string?]>([
  [{}, undefined],
  [formFrom({}), '请填写姓名'],
  [{ name: '林Jing' }, '姓名必须为中文'],
  [{ myCode: '12345' }, '验证码为6位数字'],
  [{ idCardNub: '42010219880512002x' }, undefined],
  [{ idCardNub: '42010219880512002' }, '身份证号码格式不正确'],
  [{ idCardImg: { portrait: 'blob:1', national: '' } }, '身份证照片需要同时上传人像面和国徽面'],
  [{ professionOneID: '9' }, '请选择认证方向'],
  [{ creativeContent: formFrom({ creativeContent: '{broken' }).creativeContent }, '请选择主要创作内容'],
])('the first problem of %j is %s', (changes, message) => {
  // Object.values keeps the order of the fields, so an empty form reports the name first. Valid
  // fields give empty strings, which find skips.
  expect(Object.values(problemsOf({ ...valid, ...changes }, context)).find(Boolean)).toBe(message)
})

test('a confirmed identity is neither checked nor sent', async () => {
  // The name 'Lin' would fail the Chinese-only rule if the lock didn't switch it off.
  const [form, locked] = [
    { ...valid, name: 'Lin' },
    { ...context, isIdentityLocked: true },
  ]
  expect(problemsOf(form, locked).name).toBe('')
  const body = await bodyOf(form, locked)
  expect(body).toMatchObject({ showProfessional: '钢琴', creativeContent: record.creativeContent })
  expect(Object.keys(body).filter((key) => /^(name|idCard)/.test(key))).toEqual([])
})
