/*
 * Tests the application for becoming a certified teacher through the server's own endpoints, from
 * the form to the outcome of its review. Each test gets an `applicant`, a logged-in browser with a
 * valid form and helpers to submit it, decide its review and read what the user and others then
 * see. The review is steered through test endpoints that set the outcome and move the clock.
 */
import { expect, test } from 'vitest'
import { testServer } from '../../kernel/testServer'
import { uploadAt } from '../../kernel/uploads'
import { lastCode } from '../account/codes'
import { STUDENT, TEACHER } from '../account/demoAccounts'
import { testBrowser } from '../account/testBrowser'
import { PICTURE } from '../uploads/picture.fixture'

const picture = PICTURE.toString('base64')

/**
 * Asks for a code for the account's own phone number and puts it in the form. The form is shared
 * by the returned helpers: `prove` writes a new code into it for the next `submit`, and `changes`
 * apply to one call.
 */
async function applicant(userCode: string) {
  const { app, post } = await testServer()
  const browser = testBrowser(app, { userCode })
  const phoneNumber = (await browser.post('/user/getMyPhone')).data
  await browser.prove(phoneNumber, '1')
  // The title sent with id 101 is deliberately false; the first test expects the dictionary's name
  // for that id instead.
  const form = {
    name: '李晓棠',
    sex: '女',
    phoneNumber,
    myCode: lastCode(phoneNumber),
    adress: '湖北省-武汉市-武昌区',
    professionOneID: '5',
    ProfessionalType: '1',
    creativeContent: JSON.stringify([{ subcategory: { id: 101, value: '冒名的头衔' } }]),
    auxiliaryPicture: [picture],
  }
  return {
    submit: (changes = {}) => browser.post('/api/CertifiedController/AuthenticateSubmit', { ...form, ...changes }),
    prove: () => browser.prove(phoneNumber, '1').then(() => (form.myCode = lastCode(phoneNumber))),
    state: async () => (await browser.post('/mangerTool/isUserCertified')).data,
    record: async () => (await browser.post('/api/CertifiedController/getMyCertificateInfo')).data,
    shown: async () =>
      (await post('/userSocialInfoController/getOtherUserSocialInfoTwo', '100000', { otherUserCode: userCode })).data,
    // The outcome must be set before the clock moves on, because the waiting review is decided as
    // time passes.
    async review(outcome: string) {
      await post('/test/reviews', undefined, { outcome, reason: '材料不清晰' })
      await post('/test/clock', undefined, { advance: 61_000 })
    },
  }
}

test('an application is private while it waits, and makes a teacher once approved', async () => {
  const { submit, state, record, shown, review } = await applicant(STUDENT)
  // The state is -100 before anything is sent, 0 while the form waits and 1 after approval. A
  // first form that is refused gives -1, as a later test checks.
  expect(await state()).toBe(-100)
  expect((await submit()).code).toBe(200)
  expect(await state()).toBe(0)
  expect(await record()).toMatchObject({ cerStauts: '0', auxiliaryPicture: [expect.stringContaining('/uploads/')] })
  expect(await shown()).toMatchObject({ isSchoolAdminValue: '101', professionOneName: '' })
  // The accepted form has used up its code, so sending the same one again fails.
  expect((await submit()).message).toBe('验证码错误')

  await review('approve')
  expect(await state()).toBe(1)
  expect(await shown()).toMatchObject({
    isSchoolAdminValue: '1001',
    professionOneName: '艺考辅导',
    creativeContent: [{ subcategory: { value: '美声唱法' } }],
  })
})

test('the pictures of a replaced form are deleted, but those of an approved one only with the next approval', async () => {
  const { submit, prove, record, review } = await applicant(STUDENT)
  const pictures: string[] = []
  const areKept = () => pictures.map((address) => !!uploadAt(address))
  // Leaves one approved, one refused and one waiting form. The third submission replaces the
  // refused form, whose picture goes, while the approved one's stays. `hold` leaves the last form
  // undecided until the approval below, which then removes the first picture.
  for (const outcome of ['approve', 'refuse', 'hold']) {
    await submit()
    pictures.push((await record()).auxiliaryPicture[0])
    await review(outcome)
    // Every accepted form uses up a code, so the next round needs a new one.
    await prove()
  }
  expect(areKept()).toEqual([true, false, true])
  await review('approve')
  expect(areKept()).toEqual([false, false, true])
})

test('a faulty application is refused without using up the code', async () => {
  const { submit, state, review } = await applicant(STUDENT)
  for (const [changes, message] of [
    [{ myCode: '000000' }, '验证码错误'],
    [{ phoneNumber: '13900001234' }, '请输入当前账号绑定的手机号'],
    [{ name: '' }, '请填写姓名'],
    [{ idCardImg: { portrait: picture } }, '身份证照片需要同时上传人像面和国徽面'],
    [{ creativeContent: '' }, '请选择主要创作内容'],
    [{ auxiliaryPicture: [btoa('<script>')] }, '认证材料必须是图片，请重新选择'],
  ] as const)
    expect((await submit(changes)).message).toBe(message)
  // The same code still works after all the refusals above, which shows that none of them used it
  // up.
  expect((await submit()).code).toBe(200)
  await review('refuse')
  expect(await state()).toBe(-1)
})

test('a teacher whose new details are refused stays a teacher, under the confirmed name', async () => {
  const { submit, state, record, shown, review } = await applicant(TEACHER)
  await submit({ name: '别人' })
  await review('refuse')
  expect(await state()).toBe(1)
  // The record carries the outcome of the latest form, -1, while the state above still says that
  // the user is a teacher.
  expect(await record()).toMatchObject({ name: '林静', cerStauts: '-1' })
  expect((await shown()).professionOneName).toBe('音乐教师')
})
