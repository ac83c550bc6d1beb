/*
 * Runs cancellations against a test server and checks what is left in the tables and what clients
 * still get. The first test gives the teacher six kinds of personal rows, cancels, and expects the
 * six counts to fall to zero while a neutral nickname remains. The second follows two uploads and
 * the payee data of a withdrawal that is still under way when the account is cancelled. Both call
 * cancelAccount directly, without an endpoint.
 */
import { and, eq, isNotNull, ne } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { accountOf } from '../../kernel/accounts'
import { MINUTE } from '../../kernel/clock'
import { countRows, db } from '../../kernel/database'
import { uploads } from '../../kernel/tables'
import { testServer } from '../../kernel/testServer'
import { keepFile, withFiles } from '../../kernel/uploads'
import { chatMessages } from '../chat/tables'
import { listedFor } from '../courses/access'
import { courses } from '../courses/tables'
import { comments } from '../posts/tables'
import { answers } from '../questions/tables'
import { PICTURE } from '../uploads/picture.fixture'
import { bankAccounts, walletEntries } from '../wallet/tables'
import { cancelAccount } from './cancellation'
import { STUDENT, TEACHER } from './demoAccounts'
import { certificates } from './tables'

test('a cancellation erases personal data, pictures, courses and practice, and leaves a neutral name', async () => {
  const { post } = await testServer()
  const picture = PICTURE.toString('base64')
  // Taken before the uploads and subtracted later, so zero after the cancellation means that the
  // count is back where it started, not that the teacher has no PNG left.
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
    countRows(comments, and(eq(comments.userCode, TEACHER), ne(comments.location, ''))),
  ]
  // Without this the zeros below would prove nothing, since a count that was empty from the start
  // would pass too.
  expect(kept()).not.toContain(0)

  cancelAccount(TEACHER)
  // The certificate went to review before the cancellation. A decision that falls due within this
  // minute must not write the row again.
  await post('/test/clock', undefined, { advance: 60_000 })
  expect(kept()).toEqual([0, 0, 0, 0, 0, 0])
  expect(accountOf(TEACHER)).toMatchObject({ phoneNumber: '', passwordHash: '' })
  const { data } = await post('/userSocialInfoController/getOtherUserSocialInfoTwo', STUDENT, {
    otherUserCode: TEACHER,
  })
  expect(data).toMatchObject({ nickName: '已注销用户', birthday: '', school: '', introduce: '' })
})

test('a cancellation leaves no bank data once a payment has ended, and no picture but those sent to others', async () => {
  const { app, post, advance } = await testServer()
  const upload = () => withFiles(TEACHER, [PICTURE], ([file]) => keepFile(file!, TEACHER))
  // The same picture is kept twice: one copy goes into a post and disappears with it, the other
  // into a chat message and must outlive its sender's account.
  const [posted, sent] = [await upload(), await upload()]
  await post('/Publish/SavePublish', TEACHER, { content: '练琴', images: posted, pngORMp4Type: 'png', isPublished: 1 })
  const message = { messageId: 'm', fromUserCode: TEACHER, toUserCode: STUDENT, tempMessageId: 't', sentAt: 1 }
  db.insert(chatMessages)
    .values({ ...message, payload: { mediaUrl: sent } })
    .run()
  await post('/test/set', undefined, { userCode: TEACHER, walletBalance: 500 })
  await post('/Withdraw', TEACHER, { amount: '200', bankID: 1 })
  const payees = () => countRows(walletEntries, and(eq(walletEntries.owner, TEACHER), isNotNull(walletEntries.payee)))
  expect(payees()).toBeGreaterThan(1)

  cancelAccount(TEACHER)
  const statuses = [posted, sent].map(async (url) => (await app.inject(url)).statusCode)
  expect(await Promise.all(statuses)).toEqual([404, 200])
  expect(payees(), 'of the payment under way').toBe(1)
  // One payee stays while its payment runs, and must be gone once these two minutes have passed.
  for (let minute = 0; minute < 2; minute++) await advance(MINUTE)
  expect(payees()).toBe(0)
})
