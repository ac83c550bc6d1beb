/*
 * Checks how profiles are edited, found and shown, mostly by acting as one user and then reading
 * the result as another. The pairs of users matter: what the student saves is compared with what
 * the teacher or an unproven browser may see of it. Avatars, wallpapers and footprints are
 * followed from the request that stores them to the one that reads them back, including what has
 * to vanish when they are replaced or deleted.
 */
import { rmSync } from 'node:fs'
import { expect, test } from 'vitest'
import { registerAccount } from '../../kernel/accounts'
import { testServer } from '../../kernel/testServer'
import { uploadAt } from '../../kernel/uploads'
import { STUDENT, TEACHER } from '../account/demoAccounts'
import { testBrowser, type TestBrowser } from '../account/testBrowser'
import { uploadedAvatarOf } from '../avatar/avatars'
import { personOf } from '../posts/people'
import { PICTURE } from '../uploads/picture.fixture'

const LOOK_UP = '/userSocialInfoController/getOtherUserSocialInfoTwo'
/**
 * 2008 is a leap year, so this birthday exists; the nickname test below changes the year to one
 * where it does not.
 */
const edits = { nickname: '海棠', sex: '女', birthday: '2008/02/29', adress: '湖南省-长沙市-岳麓区', introduce: '你好' }

test('saving changes only the editable fields of the own profile, and others see no contact details', async () => {
  const { post } = await testServer()
  // Another user's code, a role and a phone number travel along with the edits. The request still
  // succeeds, so these fields are ignored, not refused.
  const smuggled = { userCode: TEACHER, isSchoolAdmin: '1', phoneNumber: '13900001234' }
  expect((await post('/user/setUserSocialInfo', STUDENT, { ...edits, ...smuggled })).code).toBe(200)
  expect((await post('/userSocialInfoController/getUserSocialInfo', STUDENT)).data).toMatchObject({
    ...edits,
    isSchoolAdmin: '101',
    phoneNumber: '13800000101',
  })
  const shown = await post(LOOK_UP, TEACHER, { otherUserCode: STUDENT })
  expect(shown.data).toMatchObject({ nickName: '海棠', introduce: '你好' })
  // Searching the serialized reply finds a leaked number or an email field at whatever depth it
  // sits.
  expect(JSON.stringify(shown)).not.toMatch(/13800000101|email/)
})

test('a phone number leads to its owner only in the browser that entered its code, and then without details', async () => {
  const { app, post } = await testServer()
  const phone = '13800000101'
  const [stranger, owner] = [testBrowser(app, { userCode: TEACHER }), testBrowser(app)]
  const find = ({ post: send }: TestBrowser, otherUserCode: string) => send(LOOK_UP, { otherUserCode })
  // The whole replies are compared, so nothing in them tells a registered number from an unused
  // one.
  expect(await find(stranger, phone)).toEqual(await find(stranger, '13911119999'))
  await owner.prove(phone, '3')
  const hidden = { sex: '', birthday: '', adress: '', school: '', introduce: '', userIP: '' }
  expect((await find(owner, phone)).data).toMatchObject({ auserCode: STUDENT, nickName: '晓棠', ...hidden })
  // A nickname finds the person without any proof, but the details stay blank as they do for a
  // number. The user code on the next line is what brings the birthday.
  expect((await find(stranger, '晓棠')).data).toMatchObject({ auserCode: STUDENT, ...hidden })
  expect((await find(stranger, STUDENT)).data.birthday, 'as the introduction page shows it').not.toBe('')

  const invite = (otherUserCode: string) =>
    post('/userSocialInfoController/getOtherUserSocialInfoOne', TEACHER, { otherUserCode })
  expect((await invite(phone)).data.auserCode).toBe(STUDENT)
  // Adding 10 keeps the ending at two digits, so the numbers run from 13911111010 to 13911111029
  // and all have eleven digits. After one hit and these twenty misses, even the number that was
  // found before is turned away.
  for (let turn = 0; turn < 20; turn++) expect((await invite(`139111110${turn + 10}`)).data).toBeNull()
  expect((await invite(phone)).message).toMatch(/^搜索过于频繁/)
})

test('a nickname belongs to one user, and a birthday is a real day in the past', async () => {
  const { post } = await testServer()
  const check = async (nickname: string) => (await post('/user/checkUserNickname', STUDENT, { nickname })).code
  // The padded name still counts as the teacher's, so spaces around it do not make it free. The
  // asker's own name and an unused one are both available.
  expect([await check(' 林老师 '), await check('晓棠'), await check('海棠')]).toEqual([202, 200, 200])
  // Each case spoils one field of otherwise valid edits: a name in use, 29 February of a common
  // year, and a day in the future.
  for (const wrong of [{ nickname: '林老师' }, { birthday: '2009/02/29' }, { birthday: '2999/01/01' }])
    expect((await post('/user/setUserSocialInfo', STUDENT, { ...edits, ...wrong })).code).toBe(201)
})

test('a new avatar replaces the copy that a browser holds', async () => {
  const { app, post } = await testServer()
  const save = (content: Buffer) => post('/user/setUserSocialIcon', STUDENT, { icon: content.toString('base64') })
  const load = (etag = '') =>
    app.inject({ url: `/userFile/${STUDENT}/icon/icon.png`, headers: { 'if-none-match': etag } })
  // Content that is not a picture is refused, so the portrait loaded next is still the drawn one.
  expect((await save(Buffer.from('<svg onload="alert(1)"/>'))).code).toBe(201)
  const drawn = (await load()).headers.etag
  expect((await load(drawn)).statusCode).toBe(304)
  await save(PICTURE)
  // The stored name is kept because the second save must remove this upload.
  const first = uploadedAvatarOf(STUDENT)!
  const { headers, rawPayload } = await load(drawn)
  expect([headers['cache-control'], rawPayload]).toEqual(['no-cache', PICTURE])
  // With the file gone, a 304 shows that the tag is compared before the picture is read.
  rmSync(uploadAt(first)!.path)
  expect((await load(headers.etag)).statusCode, 'a copy that holds needs no file').toBe(304)
  // The same bytes are saved again and yet the old tag no longer matches, so each save gives the
  // avatar a new tag.
  await save(PICTURE)
  expect((await load(headers.etag)).statusCode).toBe(200)
  expect(uploadAt(first)).toBeUndefined()
})

test('a new user has one name everywhere, and a new avatar address once it is changed', async () => {
  const { post } = await testServer()
  const { userCode } = registerAccount('')
  // Read before the edits, to have the old avatar address for comparison. The other three names
  // come from the own profile, the game and the public profile.
  const before = personOf(userCode)
  const { data: own } = await post('/userSocialInfoController/getUserSocialInfo', userCode)
  const { data: player } = await post('/gamePKController/getMyLevelInfo', userCode, { bigCategoryID: 1, sectionID: 3 })
  const { data: shown } = await post(LOOK_UP, TEACHER, { otherUserCode: userCode })
  const names = [before.nickname, own.nickname, player.nickname, shown.nickName]
  expect(names).toEqual(Array(4).fill(`用户${userCode}`))
  // The edits contain no picture, but the avatar address changes all the same, and the people
  // shown in posts must follow it.
  const { icon } = (await post('/user/setUserSocialInfo', userCode, edits)).data
  expect(icon).not.toBe(before.userIcon)
  expect(personOf(userCode)).toMatchObject({ nickname: '海棠', userIcon: icon })
})

test('footprints are merged per target, newest first, and only their owner deletes them', async () => {
  const { post } = await testServer()
  // The seed gives footprints to the student and the teacher only, so this visitor's lists start
  // out empty.
  const visitor = '100000'
  const listed = async (type: number) => (await post('/listLookHistory', visitor, { type })).data
  // The repeated visit to 1 moves it ahead of 2 without a second entry. The second that passes
  // after each visit gives them distinct times to sort by.
  for (const value of [1, 2, 1]) {
    await post('/addLookHistory', visitor, { type: 1, value })
    await post('/test/clock', undefined, { advance: 1000 })
  }
  await post('/addLookHistory', visitor, { type: 2, value: TEACHER })
  expect(await listed(1)).toMatchObject([{ value: '1', title: expect.any(String) }, { value: '2' }])
  const [{ id }] = await listed(2)
  // The student sends the visitor's own entry id, and the entry has to survive that.
  await post('/deleteLookHistory', STUDENT, { type: 2, id })
  expect(await listed(2)).toMatchObject([{ nickName: '林老师', isSchoolAdmin: '1001' }])
  await post('/deleteLookHistory', visitor, { type: 2, id })
  expect(await listed(2)).toEqual([])
})

test('a wallpaper is stored and served to visitors', async () => {
  const { app, send, post } = await testServer()
  const payload = new FormData()
  payload.append('file', new Blob([PICTURE]), 'wallpaper.png')
  await send(STUDENT, { method: 'POST', url: '/user/UpdateUserBackgroundImg', payload })
  const { backgroundImg } = (await post(LOOK_UP, TEACHER, { otherUserCode: STUDENT })).data
  expect((await app.inject({ url: backgroundImg })).rawPayload).toEqual(PICTURE)
})
