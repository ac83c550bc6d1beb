/*
 * Plays the exam feature from outside: demo accounts send requests to a test server, and the tests
 * compare the replies, the notices and what other readers then see. Helpers create a room, add
 * people, upload a video and give marks, and the tests chain them, since a hand-in needs an entry
 * and an uploaded video first. Some tests make their own room of 60 minutes, others rely on the
 * people and marks of the seeded demo exams. The clock is moved by hand, so deadlines are crossed
 * at known minutes. A refusal comes back as a code and message in the reply, so attempts can be
 * gathered in one list and compared.
 */
import { readFileSync } from 'node:fs'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { HAND_IN_CLOSED, NOT_UPLOADED, type Exam, type ExamEntry } from '@contract/exams'
import { VIDEO_REPLACED } from '@contract/judgedVideo'
import type { SystemMessage } from '@contract/notices'
import { systemMessageTypes, typeOfMessage } from '@contract/notices/systemMessageTypes'
import { eventually } from '../../../tests/eventually'
import { DAY, HOUR, localTime, MINUTE, now, setClock } from '../../kernel/clock'
import { testServer } from '../../kernel/testServer'
import { uploadAt } from '../../kernel/uploads'
import { seedVideos } from '../../media/seedVideos'
import { PRINCIPAL, STUDENT, TEACHER } from '../account/demoAccounts'
import { DemoExam } from './demoExams'

/**
 * The tests count on their places in the demo exams: CLASSMATE has a video in the running and the
 * scored one and SECOND_JUDGE judges both, while OUTSIDER and OTHER_TEACHER belong to neither.
 */
const [CLASSMATE, OUTSIDER, SECOND_JUDGE, OTHER_TEACHER] = ['100201', '100000', '101003', '101007']

let server: Awaited<ReturnType<typeof testServer>>
// Tests delete, mark and age the demo exams, so they can't share a server: the next test needs the
// seeded state again.
beforeEach(async () => {
  server = await testServer()
})

const ask = (action: string, user: string, fields: object) =>
  server.post(`/artExaminationController/${action}`, user, fields)
/**
 * Takes the reader along because the reply depends on who asks: passwords, scores and video
 * addresses are blanked for some.
 */
const examOf = async (id: number, user: string): Promise<Exam> => (await ask('queryExaminationID', user, { id })).data
const entryOf = async (id: number, examinee: string, reader = examinee) =>
  (await examOf(id, reader)).studentList.find((entry) => entry.examinationUserCode === examinee)!
/**
 * The user is the one who asks, examinationUserCode the one to be added; '1' adds an examinee, '2'
 * a judge.
 */
const add = (examinationID: number, user: string, examinationUserCode: string, isCertifiedType = '1') =>
  ask('AddArtExaminationUser', user, { examinationID, examinationUserCode, isCertifiedType })
/**
 * Marks CLASSMATE in the running exam by default. The extra fields are spread last, so they can
 * name another exam, examinee or video.
 */
const mark = (judge: string, studentMarkType: number, studentMarkScore: number, fields: object = {}) =>
  ask('AddArtExaminationMark', judge, {
    examinationID: DemoExam.running,
    markStudentUserCode: CLASSMATE,
    studentMarkType,
    studentMarkScore,
    ...fields,
  })

/**
 * Asks for 100 notices at once so that those of the demo data don't push the wanted ones off the
 * page. A notice whose exam is deleted carries no artExamination and so drops out here.
 */
async function messagesAbout(id: number, user: string) {
  const { data } = await server.post('/queryExaminationUserMsg', user, { size: 100 })
  return (data.artExaminationAideMsgList as SystemMessage[]).filter(({ artExamination }) => artExamination?.id === id)
}
/**
 * Keeps the server's order, newest first, which the expected lists rely on.
 */
const messageTypes = async (id: number, user: string) => (await messagesAbout(id, user)).map(typeOfMessage)

/**
 * The room begins now and lasts 60 minutes with a single total mark, unless fields replace that.
 * AddExamination returns just the id, so the exam is read again as its creator sees it.
 */
async function create(creator: string, fields: object = {}) {
  const room = { examinationName: '月考', bigcategoryID: 1, specialID: 1, totalTime: 60, gradePattern: 1 }
  return examOf((await ask('AddExamination', creator, { ...room, startTime: localTime(), ...fields })).data, creator)
}

/**
 * Sends a whole video as one chunk and then merges it, with the same query both times so that the
 * merge finds the chunk. The reply is that of the merge; a refused chunk isn't noticed before. The
 * file is a real seed video because the server later makes a stream of it.
 */
async function upload(saveFilePath: string, user: string, recordingID = '') {
  const payload = new FormData()
  payload.append('file', new Blob([readFileSync(seedVideos[0]!.path)]), 'file')
  const query = { saveFilePath, chunkIndex: '0', totalChunks: '1', recordingID }
  await server.send(user, { method: 'POST', url: '/PostSharDingTempFileHttp1', query, payload })
  return server.post('/MergeChunks1', user, query)
}

test('joining checks code, password and identity, and makes one entry', async () => {
  const { id, roomCode } = await create(TEACHER, { roomPassword: '0042' })
  // With examinationID '-1' the room is found by its code. The request names OUTSIDER throughout,
  // yet the entry made is that of the user who asks, as the last check shows.
  const join = async (user: string, fields: object = {}) => {
    const request = {
      examinationID: '-1',
      examinationUserCode: OUTSIDER,
      isCertifiedType: '1',
      roomCode,
      roomPassword: '0042',
    }
    const { data, message } = await ask('AddArtExaminationUser', user, { ...request, ...fields })
    return data ?? message
  }
  expect(roomCode).toMatch(/^\d{9,12}$/)
  // '42' must not pass for '0042': the password is compared as text, with its leading zeros.
  expect(await join(STUDENT, { roomPassword: '42' })).toBe('房间密码错误')
  expect(await join(STUDENT, { roomCode: '000000000' })).toMatch('房间不存在')
  expect(await join(STUDENT, { isCertifiedType: '2' })).toBe('评委不能添加考生身份')
  expect(await join(PRINCIPAL)).toMatch('学校账号')
  // Joining again returns the same id instead of failing. The list afterwards holds one entry, so
  // neither the second join nor the teacher's own added an examinee.
  expect([await join(STUDENT), await join(STUDENT), await join(TEACHER)]).toEqual([id, id, id])
  expect(await examOf(id, STUDENT)).toMatchObject({ roomPassword: '', studentList: [{ examinationUserCode: STUDENT }] })

  // After ten wrong guesses, 1000 to 1009, even the right password is refused, so a password can't
  // be found by trying on.
  for (let guess = 0; guess < 10; guess++) await join(OUTSIDER, { roomPassword: String(1000 + guess) })
  expect(await join(OUTSIDER)).toMatch('密码错误次数过多')
})

test("a student's room takes judges after its end as before, and nobody else", async () => {
  const { id, roomCode } = await create(STUDENT, { roomPassword: '0042' })
  // The room lasts one hour, so this is an hour after its end.
  await server.advance(2 * HOUR)
  const join = async (user: string, isCertifiedType: string, roomPassword = '0042') =>
    (
      await ask('AddArtExaminationUser', user, {
        examinationID: '-1',
        examinationUserCode: user,
        isCertifiedType,
        roomCode,
        roomPassword,
      })
    ).code
  // The elements are awaited one after another. The first four each have one thing wrong: the
  // password, a teacher as examinee, an examinee after the end, a student as judge. None of them
  // keeps the teacher from joining properly at last.
  expect([
    await join(TEACHER, '2', '1111'),
    await join(TEACHER, '1'),
    await join(CLASSMATE, '1'),
    await join(CLASSMATE, '2'),
    await join(TEACHER, '2'),
  ]).toEqual([202, 202, 202, 202, 200])
  expect((await ask('GetCertifiedType', TEACHER, { examinationID: id })).data).toBe(2)
})

test('no room is made for a time that is over', async () => {
  const room = { examinationName: '月考', bigcategoryID: 1, specialID: 1, totalTime: 60, gradePattern: 1 }
  const make = async (minutesAgo: number) =>
    (await ask('AddExamination', TEACHER, { ...room, startTime: localTime(now() - minutesAgo * MINUTE) })).code
  // With 60 minutes in all, a start 59 minutes ago leaves one minute, and a start 61 minutes ago
  // means that the exam ended a minute ago.
  expect([await make(59), await make(61)]).toEqual([200, 201])
})

test('a recording for a deleted exam is refused for good, with the reason', async () => {
  const { id } = await create(TEACHER)
  await add(id, TEACHER, STUDENT)
  // The entry has to be read before the deletion, as its id can't be looked up through the exam
  // afterwards.
  const entry = await entryOf(id, STUDENT)
  await ask('startRecording', STUDENT, { examinationID: id })
  await ask('deleteArtMyExamination', TEACHER, { examinationID: id })
  const refusal = { code: HAND_IN_CLOSED, message: '考试已被创建者删除' }
  expect(await ask('hasHandedIn', STUDENT, { id: entry.id })).toMatchObject(refusal)
  expect(await ask('updateFileState', STUDENT, { id: entry.id })).toMatchObject(refusal)
  expect(await ask('startRecording', STUDENT, { examinationID: id })).toMatchObject({ message: refusal.message })
})

test('whoever is still busy with a deleted exam reads that it was deleted', async () => {
  const examinationID = DemoExam.running
  const judged = { examinationID, markStudentUserCode: CLASSMATE }
  await ask('deleteArtMyExamination', TEACHER, { examinationID })
  // Nine requests of a judge and an examinee, sent at once because none of them may change
  // anything. A set with a single message proves that all give the same reason.
  const replies = await Promise.all([
    mark(SECOND_JUDGE, 3, 80),
    ask('AddArtExaminationEvaluate', SECOND_JUDGE, { ...judged, evaluate: '很好' }),
    ask('allPostUserMsg', SECOND_JUDGE, { id: examinationID }),
    ask('queryExaminationID', SECOND_JUDGE, { id: examinationID }),
    ask('queryExaminationIDOne', SECOND_JUDGE, { id: examinationID, studentId: CLASSMATE }),
    ask('shareResult', SECOND_JUDGE, { id: examinationID, studentId: CLASSMATE }),
    ask('getFileNumber', CLASSMATE, { examinationID }),
    ask('updateFileNumber', CLASSMATE, { examinationID, number: 1 }),
    add(examinationID, SECOND_JUDGE, STUDENT),
  ])
  expect(new Set(replies.map(({ message }) => message))).toEqual(new Set(['考试已被创建者删除']))
})

test("after the end a room's code admits nobody new; only its creator still adds judges", async () => {
  const { roomCode } = await examOf(DemoExam.scored, TEACHER)
  const byCode = { examinationID: '-1', examinationUserCode: OTHER_TEACHER, roomCode }
  const join = async (user: string, isCertifiedType: string) =>
    (await ask('AddArtExaminationUser', user, { ...byCode, isCertifiedType })).code
  // SECOND_JUDGE is let in because she is a judge of this room already; the code just leads her
  // back to it.
  expect([await join(OTHER_TEACHER, '2'), await join(OTHER_TEACHER, '1'), await join(SECOND_JUDGE, '2')]).toEqual([
    202, 202, 200,
  ])
  // The order carries the proof: the same teacher's mark is refused before the creator adds her
  // and accepted right after. The score of 0 is a valid one, so it isn't what causes the refusal.
  const codes = [
    await add(DemoExam.scored, OTHER_TEACHER, OTHER_TEACHER, '2'),
    await add(DemoExam.scored, SECOND_JUDGE, OTHER_TEACHER, '2'),
    await mark(OTHER_TEACHER, 3, 0, { examinationID: DemoExam.scored }),
    await add(DemoExam.scored, TEACHER, OTHER_TEACHER, '2'),
    await mark(OTHER_TEACHER, 3, 90, { examinationID: DemoExam.scored }),
  ].map(({ code }) => code)
  expect(codes).toEqual([202, 202, 202, 200, 200])
})

test("only the room's judges add examinees, and only a student's room takes a judge who adds herself", async () => {
  const [{ id }, { id: own }] = [await create(TEACHER), await create(STUDENT)]
  // TEACHER tries to add a colleague to the student's room before she has joined it herself, so
  // she has no right to do so yet. The last two calls are equal on purpose: adding somebody twice
  // succeeds, but the check below finds one invitation.
  const replies = [
    await add(id, OUTSIDER, OUTSIDER),
    await add(id, OTHER_TEACHER, OTHER_TEACHER, '2'),
    await add(id, TEACHER, TEACHER),
    await add(own, STUDENT, CLASSMATE),
    await add(own, TEACHER, OTHER_TEACHER, '2'),
    await add(own, TEACHER, TEACHER, '2'),
    await add(id, TEACHER, STUDENT),
    await add(id, TEACHER, STUDENT),
  ]
  expect(replies.map(({ code }) => code)).toEqual([202, 202, 202, 202, 202, 200, 200, 200])
  expect(await messageTypes(id, STUDENT)).toEqual(['examInvitation'])
})

test('only the examinee hands in, once; the video goes after 30 days', async () => {
  const { id } = await create(TEACHER)
  await add(id, TEACHER, STUDENT)
  const entry = await entryOf(id, STUDENT)
  const handIn = async (user: string) => (await ask('updateFileState', user, { id: entry.id })).code
  const attempts = async () => (await ask('getFileNumber', STUDENT, { examinationID: id })).data
  // The attempts can't be raised from outside: asking for 9 leaves the 3 that an entry starts
  // with.
  await ask('updateFileNumber', STUDENT, { examinationID: id, number: 9 })
  expect(await attempts()).toBe(3)
  expect((await upload(entry.filePathMP4, TEACHER)).code).not.toBe(200)
  expect(await handIn(STUDENT)).toBe(NOT_UPLOADED)

  await upload(entry.filePathMP4, STUDENT)
  // The recording begins in time, so a hand-in 90 minutes after the start, half an hour past the
  // end, is still taken.
  await ask('startRecording', STUDENT, { examinationID: id })
  await server.advance(90 * MINUTE)
  // Repeating a hand-in succeeds, so a client that missed the first reply can ask again. It has no
  // second effect: the judge gets one notice, and no attempts are left.
  expect([await handIn(TEACHER), await handIn(STUDENT), await handIn(STUDENT)]).toEqual([203, 200, 200])
  expect(await attempts()).toBe(0)
  expect(await messageTypes(id, TEACHER)).toEqual(['examToScore'])
  await upload(entry.filePathMP4, STUDENT)
  const judged = () => entryOf(id, STUDENT, TEACHER)
  const typeOf = async (address: string) => (await server.app.inject(address)).headers['content-type']
  // The stream is made in the background, so its address is asked again until it answers with a
  // playlist.
  await eventually(async () => expect(await typeOf((await judged()).m3u8FileName)).toBe('audio/mpegurl'))
  // Must be read before the 30 days pass, since the entry then shows an empty address. fileState
  // stays 1: the hand-in outlives its video.
  const { filePathMP4 } = await judged()

  await server.advance(30 * DAY)
  expect(await entryOf(id, STUDENT)).toMatchObject({ fileState: 1, filePathMP4: '' })
  expect(uploadAt(filePathMP4)).toBeUndefined()
})

test('of the recordings that reach the server the one that is named is handed in, and the others learn of it', async () => {
  const { id } = await create(TEACHER)
  for (const examinee of [STUDENT, CLASSMATE]) await add(id, TEACHER, examinee)
  const entry = await entryOf(id, STUDENT)
  const codes = async (action: string, ...recordings: string[]) => {
    const replies = recordings.map((recordingID) => ask(action, STUDENT, { id: entry.id, recordingID }))
    return (await Promise.all(replies)).map(({ code }) => code)
  }
  // Both go to the same address, and the later one takes the place of the earlier. Handing in
  // 'older' therefore fails until it is uploaded again.
  for (const recording of ['older', 'newer']) await upload(entry.filePathMP4, STUDENT, recording)
  expect(await codes('updateFileState', 'older')).toEqual([NOT_UPLOADED])
  await upload(entry.filePathMP4, STUDENT, 'older')
  // The three requests go out together. Repeating the accepted name is fine, while the other name
  // learns that the hand-in is closed, so that its device can stop trying.
  expect(await codes('updateFileState', 'older', 'older', 'newer')).toEqual([200, 200, HAND_IN_CLOSED])
  expect(await codes('hasHandedIn', 'older', 'newer')).toEqual([200, HAND_IN_CLOSED])

  // An older app doesn't name its recording.
  const { id: other, filePathMP4 } = await entryOf(id, CLASSMATE)
  await upload(filePathMP4, CLASSMATE)
  expect(await ask('updateFileState', CLASSMATE, { id: other })).toMatchObject({ code: 200 })
  // A hand-in without a name can't be told apart from 'newer', so the answer is yes rather than a
  // refusal.
  expect(await ask('hasHandedIn', CLASSMATE, { id: other, recordingID: 'newer' })).toMatchObject({ data: true })
})

test('no recording begins after the end, and the hours of grace are for one that began in time', async () => {
  const { id } = await create(TEACHER)
  for (const examinee of [STUDENT, CLASSMATE]) await add(id, TEACHER, examinee)
  const start = async (user: string) => (await ask('startRecording', user, { examinationID: id })).code
  const handIn = async (user: string) => {
    const entry = await entryOf(id, user)
    await upload(entry.filePathMP4, user)
    return (await ask('updateFileState', user, { id: entry.id })).code
  }
  expect([await start(STUDENT), await start(TEACHER)]).toEqual([200, 202])
  // One minute past the end of the 60.
  await server.advance(61 * MINUTE)
  // The two differ only in having begun before the end: STUDENT may still hand in, though she
  // can't start another recording, and CLASSMATE can do neither.
  expect([await start(CLASSMATE), await handIn(CLASSMATE), await start(STUDENT), await handIn(STUDENT)]).toEqual([
    202, 203, 202, 200,
  ])
})

// The start is stored as local time without an offset, so reading it by the zone of the process
// would shift it by eight hours under UTC. Both runs must give the same result.
test.each(['Asia/Shanghai', 'UTC'])('a back end in %s takes no hand-in before the start', async (zone) => {
  vi.stubEnv('TZ', zone)
  // Without this the changed zone would stay for the tests that follow.
  onTestFinished(() => void vi.unstubAllEnvs())
  const day = localTime(now() + 2 * DAY).slice(0, 10)
  const { id } = await create(STUDENT, { startTime: `${day} 10:00:00` })
  const entry = await entryOf(id, STUDENT)
  await upload(entry.filePathMP4, STUDENT)
  const handInAt = (time: string) => {
    // The offset is written out, so the instant doesn't depend on the stubbed zone.
    setClock(Date.parse(`${day}T${time}+08:00`))
    return ask('updateFileState', STUDENT, { id: entry.id })
  }
  // Ten minutes before the start is too early, three minutes are tolerated, which leaves room for
  // a phone whose clock is slightly off.
  expect(await handInAt('09:50')).toMatchObject({ code: 202, message: expect.stringContaining('考试尚未开始') })
  expect(await handInAt('09:57')).toMatchObject({ code: 200 })
})

test("the score is the average of each judge's latest complete marks", async () => {
  const result = async () => {
    const { count, studentMarkSum } = await entryOf(DemoExam.running, CLASSMATE)
    return [count, studentMarkSum]
  }
  // One reason each: not a judge, not a judge of this exam, a type that the exam's pattern doesn't
  // use, a score above 100, an examinee without a video.
  const refused = [
    mark(STUDENT, 3, 1),
    mark(OTHER_TEACHER, 3, 1),
    mark(TEACHER, 1, 1),
    mark(TEACHER, 3, 101),
    mark(TEACHER, 3, 1, { markStudentUserCode: STUDENT }),
  ]
  for (const { code } of await Promise.all(refused)) expect(code).not.toBe(200)

  for (const type of [3, 4, 5]) await mark(TEACHER, type, 80)
  // Three of the four types are no complete set, so no judge counts and -1 stands for no score.
  expect(await result()).toEqual(['0', -1])
  for (const score of [10, 85]) await mark(TEACHER, 6, score)
  await mark(SECOND_JUDGE, 3, 0)
  // The 85 replaces the 10: (80 + 80 + 80 + 85) / 4 = 81.25. The second judge's single 0 is
  // ignored while her set is incomplete.
  expect(await result()).toEqual(['1', 81.25])
  for (const type of [4, 5, 6]) await mark(SECOND_JUDGE, type, 100)
  // Her set is now 0, 100, 100, 100. Together (325 + 300) / 8 = 78.125, rounded to 78.13.
  expect(await result()).toEqual(['2', 78.13])
  // One notice for each set that became complete; replacing the 10 by 85 sent no further one.
  expect(await messageTypes(DemoExam.running, CLASSMATE)).toEqual(['examScored', 'examScored'])

  const { videoID } = await entryOf(DemoExam.running, CLASSMATE, TEACHER)
  // A mark may name the video it was given for, and is refused if the examinee's video is a
  // different one.
  expect((await mark(TEACHER, 3, 90, { videoID: 'another' })).code).toBe(VIDEO_REPLACED)
  expect((await mark(TEACHER, 3, 90, { videoID })).code).toBe(200)
})

test('video and marks are for the examinee and the judges, until they are shared', async () => {
  const result = { id: DemoExam.scored, studentId: CLASSMATE }
  const codeFor = async (reader: string) => (await ask('queryExaminationIDOne', reader, result)).code
  expect(await Promise.all([CLASSMATE, TEACHER, STUDENT, OUTSIDER, OTHER_TEACHER].map(codeFor))).toEqual([
    200, 200, 202, 202, 202,
  ])
  // STUDENT sits the same exam, so she sees that CLASSMATE takes part, but neither score nor
  // video.
  expect(await entryOf(DemoExam.scored, CLASSMATE, STUDENT)).toMatchObject({
    studentMarkSum: -1,
    filePathMP4: '',
    m3u8FileName: '',
  })
  expect((await examOf(DemoExam.scored, OUTSIDER)).studentList).toEqual([])
  const [message] = await messagesAbout(DemoExam.scored, STUDENT)
  expect(message!.artExamination!.studentList).toMatchObject([{ examinationUserCode: STUDENT, studentMarkSum: 88.5 }])
  const opened = (await server.post('/queryExaminationUserMsgOne', STUDENT, { recordID: message!.id })).data
  // The opened notice lists all four examinees, with the score for the reader alone; the others
  // have no such field at all.
  expect(opened.artExamination.studentList.map((entry: ExamEntry) => entry.studentMarkSum ?? '-')).toEqual([
    88.5,
    '-',
    '-',
    '-',
  ])
  expect((await server.post('/queryExaminationUserMsgOne', CLASSMATE, { recordID: message!.id })).code).toBe(202)

  // Sharing by somebody who may not see the result has no effect; only the examinee's own call
  // opens it to OUTSIDER.
  await ask('shareResult', OUTSIDER, result)
  expect(await codeFor(OUTSIDER)).toBe(202)
  await ask('shareResult', CLASSMATE, result)
  expect(await codeFor(OUTSIDER)).toBe(200)
})

test('reminders reach those without a video, and their judges', async () => {
  const { id } = await create(TEACHER, { startTime: localTime(now() + 25 * MINUTE) })
  await add(id, TEACHER, STUDENT)
  // The exam starts in 25 minutes and ends in 85, so reminders are due after 5, 55 and 75 minutes.
  // The steps reach 6, 56 and 76, each just past one of them and still before the end.
  for (const minutes of [6, 50, 20]) await server.advance(minutes * MINUTE)
  expect((await ask('allPostUserMsg', STUDENT, { id })).code).toBe(202)
  await ask('allPostUserMsg', TEACHER, { id })
  // Newest first: the top examNotRecorded is the one the teacher sent by hand, the lower one came
  // from the schedule.
  expect(await messageTypes(id, STUDENT)).toEqual([
    'examNotRecorded',
    'examEndsSoon',
    'examNotRecorded',
    'examStartsSoon',
    'examInvitation',
  ])
  // Judges get neither the reminder of the start nor a copy of the one sent by hand.
  expect(await messagesAbout(id, TEACHER)).toMatchObject([
    { messageType: systemMessageTypes.examEndsSoon.number },
    { messageType: systemMessageTypes.examNotRecorded.number, isCertifiedType: '2' },
  ])
})

test('a notice keeps speaking of those whom it was about when it was sent', async () => {
  const { id } = await create(TEACHER)
  for (const examinee of [STUDENT, CLASSMATE]) await add(id, TEACHER, examinee)
  // The judge comes after both examinees so that her invitation already names them.
  await add(id, TEACHER, SECOND_JUDGE, '2')
  for (const examinee of [CLASSMATE, STUDENT]) {
    const entry = await entryOf(id, examinee)
    await upload(entry.filePathMP4, examinee)
    await ask('updateFileState', examinee, { id: entry.id })
  }
  const names = (await messagesAbout(id, SECOND_JUDGE)).map(({ artExamination }) =>
    artExamination!.studentList!.map(({ examinationUserCode }) => examinationUserCode),
  )
  // Newest first. The oldest is the invitation with both, then CLASSMATE alone has handed in, then
  // both. Names follow the order of entry, not that of handing in.
  expect(names).toEqual([[STUDENT, CLASSMATE], [CLASSMATE], [STUDENT, CLASSMATE]])
})

test('the demo exam has begun by the clock of any time zone, and runs for months', async () => {
  const { startTime, endTime } = (await ask('queryExaminationID', STUDENT, { id: DemoExam.running })).data
  // Zones lie up to 26 hours apart, hence the margin. The times are compared as text, which works
  // because their format puts the larger units first.
  expect([startTime < localTime(now() - 26 * HOUR), endTime > localTime(now() + 80 * DAY)]).toEqual([true, true])
})

test('a running exam is among the records of those who have handed in', async () => {
  const lists = async (user: string, isFinish: number) =>
    (await ask('ListExamination', user, { isFinish })).data.ArtExaminationList.some(
      ({ id }: Exam) => id === DemoExam.running,
    )
  // CLASSMATE finds the exam in both lists, since handing in doesn't end it for the others.
  expect([await lists(STUDENT, 1), await lists(CLASSMATE, 1), await lists(CLASSMATE, 2)]).toEqual([false, true, true])
})

test('an examinee deletes her own record, the creator the whole exam', async () => {
  const examinationID = DemoExam.scored
  const isListed = async (user: string) =>
    (await ask('ListExamination', user, { isFinish: 1 })).data.ArtExaminationList.some(
      ({ id }: Exam) => id === examinationID,
    )
  await ask('deleteArtMyExamination', STUDENT, { examinationID })
  expect([await isListed(STUDENT), await isListed(CLASSMATE)]).toEqual([false, true])
  // The judge still sees the entry with its score, so the examinee's deletion merely hides the
  // exam from her own list.
  expect((await entryOf(examinationID, STUDENT, TEACHER)).studentMarkSum).toBe(88.5)
  await ask('deleteArtMyExamination', TEACHER, { examinationID })
  expect(await isListed(CLASSMATE)).toBe(false)
})
