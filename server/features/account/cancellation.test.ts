import { and, eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { accountOf } from '../../kernel/accounts'
import { countRows } from '../../kernel/database'
import { uploads } from '../../kernel/tables'
import { testServer } from '../../kernel/testServer'
import { listedFor } from '../courses/access'
import { courses } from '../courses/tables'
import { answers } from '../questions/tables'
import { PICTURE } from '../uploads/picture.fixture'
import { bankAccounts } from '../wallet/tables'
import { cancelAccount } from './cancellation'
import { STUDENT, TEACHER } from './demoAccounts'
import { certificates } from './tables'

test('a cancellation erases personal data, pictures, courses and practice, and leaves a neutral name', async () => {
  const { post } = await testServer()
  const picture = PICTURE.toString('base64')
  const seededPictures = countRows(uploads, and(eq(uploads.owner, TEACHER), eq(uploads.type, 'image/png')))
  await post('/user/setUserSocialIcon', TEACHER, { icon: picture })
  await post('/api/CertifiedController/realNameAuthenticate', TEACHER, {
    name: '林晓棠',
    idCardNub: '42010220080512002x',
    idcardImg: { portrait: picture, national: picture },
  })
  const kept = () => [
    countRows(uploads, and(eq(uploads.owner, TEACHER), eq(uploads.type, 'image/png'))) - seededPictures,
    countRows(certificates, eq(certificates.userCode, TEACHER)),
    countRows(bankAccounts, eq(bankAccounts.owner, TEACHER)),
    countRows(courses, and(eq(courses.author, TEACHER), listedFor(STUDENT))),
    countRows(answers, eq(answers.userCode, TEACHER)),
  ]
  expect(kept()).not.toContain(0)

  cancelAccount(TEACHER)
  await post('/test/clock', undefined, { advance: 60_000 })
  expect(kept()).toEqual([0, 0, 0, 0, 0])
  expect(accountOf(TEACHER)).toMatchObject({ phoneNumber: '', passwordHash: '' })
  const { data } = await post('/userSocialInfoController/getOtherUserSocialInfoTwo', STUDENT, {
    otherUserCode: TEACHER,
  })
  expect(data).toMatchObject({ nickName: '已注销用户', birthday: '', school: '', introduce: '' })
})
