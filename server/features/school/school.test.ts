/*
 * Drives the school's endpoints through a test server that is set up before each test, with the
 * demo accounts, tests and rooms as starting data. The helpers at the top build valid requests,
 * and a test changes just the part it is about. Most tests check the code or message of a reply
 * and then read a list again to see what was really stored; some also look at the uploads table,
 * the disk or an exported sheet. Time passes by moving the clock, not by waiting.
 */
import { existsSync, readFileSync } from 'node:fs'
import { read, utils } from '@e965/xlsx'
import { eq } from 'drizzle-orm'
import { zipSync } from 'fflate'
import { beforeEach, describe, expect, test } from 'vitest'
import { VIDEO_REPLACED } from '@contract/judgedVideo'
import { videoRefusals, type TestRoomStudent } from '@contract/school/rooms'
import { DAY, HOUR, localTime, MINUTE, now, setClock } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { uploads } from '../../kernel/tables'
import { testServer } from '../../kernel/testServer'
import { uploadAt, uploadIdIn } from '../../kernel/uploads'
import { seedVideos } from '../../media/seedVideos'
import { PRINCIPAL, SCHOOL_TEACHER, SECOND_SCHOOL_TEACHER, STUDENT, TEACHER } from '../account/demoAccounts'
import { candidateNumberOf } from './access'
import { demoRooms, demoTests } from './demoTests'
import { roomExaminees } from './tables'

/**
 * Some actions exist under both NEW and OLD. ExportScoreList differs between them: the tests give
 * NEW a testID for the whole test, and OLD a testRoomID for one room.
 */
const [NEW, OLD, STAFF] = ['/artSchoolNewController', '/artTestController', '/schoolInfoController']
const video = readFileSync(seedVideos[0]!.path)

let server: Awaited<ReturnType<typeof testServer>>
beforeEach(async () => {
  server = await testServer()
})

/**
 * Cut after the minute, the 16 characters of '2030-01-01 09:00'. The result of inHours(0) is
 * therefore never later than now, so a test that starts then is already running.
 */
const inHours = (hours: number) => localTime(now() + hours * HOUR).slice(0, 16)
const uploadCount = () => db.select().from(uploads).all().length

function sendFile(url: string, content: Buffer, user: string) {
  const payload = new FormData()
  payload.append('file', new Blob([new Uint8Array(content)]), 'file')
  return server.send(user, { method: 'POST', url, payload })
}

/**
 * The text in more is appended to the query as it stands, so it has to begin with '&'.
 */
const upload = (id: number, seconds = 360, user = SCHOOL_TEACHER, more = '', content = video) =>
  sendFile(`${OLD}/UploadTestStudentVideo1?testStudentID=${id}&videoTimeLong=${seconds}${more}`, content, user)

const REPLACING = '&isReplacement=1'

/**
 * Gives undefined when the request is refused, which the tests use to see that somebody has no
 * access.
 */
const students = async (testRoomID: number, user = SCHOOL_TEACHER, isCheck?: 1): Promise<TestRoomStudent[]> =>
  (await server.post(`${OLD}/GetSchoolTestRoomStudentList`, user, { testRoomID, isCheck })).data

/**
 * The demo examinees used here have the number of their room in front of a two-digit place: 301 is
 * in room 3. Scoring takes a candidate number instead of the plain id.
 */
const scored = (id: number) => ({ testStudentID: candidateNumberOf(id), testRoomID: Math.floor(id / 100) })

/**
 * Valid as it stands, so when a test changes one field, a refusal is due to that field.
 */
const newRoom = (changes: object = {}) => ({
  testID: demoTests.running,
  testRoom: '琴房9',
  subjectID: 101,
  invigilateIDs: SCHOOL_TEACHER,
  gradeIDs: SECOND_SCHOOL_TEACHER,
  testStartTime: inHours(1),
  testEndTime: inHours(2),
  studentInfo: [{ testStudentName: '张三', testStudentSex: '男' }],
  ...changes,
})

const roomsOf = async (testID: number, user = PRINCIPAL) =>
  (await server.post(`${NEW}/GetSchoolRoomList`, user, { testID })).data

/**
 * Only the path is requested, because inject reaches the server without a network. The base
 * address lets a bare path such as '/baseFile/testStudent.xlsx' through the URL parser as well.
 */
async function sheetAt(address: string) {
  const { rawPayload } = await server.app.inject(new URL(address, 'http://localhost').pathname)
  return Object.values(read(rawPayload).Sheets)[0]!
}

describe('tests and rooms', () => {
  test('a test has at most 5000 examinees in 200 rooms', async () => {
    const studentInfo = Array.from({ length: 1000 }, (_, index) => ({
      testStudentName: `${index}`,
      testStudentSex: '男',
    }))
    const add = async (changes: object) => (await server.post(`${NEW}/addArtTest`, PRINCIPAL, newRoom(changes))).message
    const messages = []
    // Five rooms of 1000 would just fit into 5000. The fifth is refused because the demo examinees
    // of the running test count too.
    for (let room = 0; room < 5; room++) messages.push(await add({ studentInfo }))
    expect(messages).toEqual([...Array(4).fill('创建成功'), '一场考试最多5000名考生'])
    // Adds rooms of one examinee until the reply is no longer a success; the refusal stays in
    // messages[0]. The demo rooms count towards the 200, so the number of rounds isn't fixed. One
    // examinee each keeps the total below the other limit.
    while ((messages[0] = await add({ studentInfo: studentInfo.slice(0, 1) })) === '创建成功');
    expect([messages[0], (await roomsOf(demoTests.running)).length]).toEqual(['一场考试最多200个考场', 200])
  })

  test('the status follows the clock, the filters follow the status, and what runs is not deleted', async () => {
    const span = { startTime: inHours(1), endTime: inHours(3) }
    const { testID } = (
      await server.post(`${NEW}/creatSchoolTest`, PRINCIPAL, {
        schoolID: 1,
        professionOneID: 3,
        testType: 2,
        isAnonymity: '0',
        ...span,
      })
    ).data
    // Undefined when the list under this filter doesn't contain the test.
    const statusUnder = (type: number) =>
      server
        .post(`${NEW}/GetSchoolTestList`, PRINCIPAL, { type })
        .then(({ data }) => data.list.find(({ ID }: { ID: number }) => ID === testID)?.testTimeStatus)
    // One entry for each filter: not started, in progress, ended. The test should show up in
    // exactly one of them, with the status that fits.
    const statuses = () => Promise.all([1, 2, 3].map(statusUnder))
    const remove = async () => (await server.post(`${OLD}/delegetTest`, PRINCIPAL, { testID })).code

    expect(await statuses()).toEqual(['0', undefined, undefined])
    // Two hours on, the clock is between the start after one hour and the end after three.
    setClock(now() + 2 * HOUR)
    expect(await statuses()).toEqual([undefined, '1', undefined])
    expect(await remove()).toBe(201)
    // Four hours after the beginning the test is over, and the deletion that was refused above
    // goes through.
    setClock(now() + 2 * HOUR)
    expect(await statuses()).toEqual([undefined, undefined, '2'])
    expect(await remove()).toBe(200)
  })

  test.each([
    ['a deleted test', 'delegetTest', '考试已被创建者删除'],
    ['a deleted room of a test that goes on', 'delegetRoomTest', 0],
  ])('whoever is still busy with %s reads what was deleted', async (_name, deletion, testReply) => {
    // Read before the deletion, since the list can't be had afterwards.
    const [examinee] = await students(demoRooms.finished)
    const [testID, testRoomID] = [demoTests.finished, demoRooms.finished]
    await server.post(`${OLD}/${deletion}`, PRINCIPAL, { testID, testRoomID })
    const ask = async (userCode: string) => {
      const ids = { testStudentID: examinee!.studentID, testRoomID }
      const replies = [
        await server.post(`${OLD}/scoresSet`, userCode, { ...ids, scores: 80 }),
        await server.post(`${OLD}/GetSchoolTestRoomStudentList`, userCode, ids),
        await server.post(`${NEW}/GetSchoolRoomList`, userCode, { testID }),
      ]
      // An empty list is truthy and becomes 0, so the 0 in the table above means that the test can
      // still be read but has no rooms left for this user.
      return replies.map(({ message, data }) => (data ? data.length : message))
    }
    // A teacher of the room is told that it was deleted, while a student gets the replies for
    // something that doesn't exist or isn't theirs, and so learns nothing about the deletion.
    expect(await ask(SCHOOL_TEACHER)).toEqual(['考场已被删除', '考场已被删除', testReply])
    expect(await ask(STUDENT)).toEqual(['考生不存在', '考场不存在或无权查看', '考试不存在'])
  })

  // Each row has a part of the message, the changed field and the reply. '甲' and '甲 ' count as the
  // same name, which is reported once and with a code of its own, 202. The end in 2001 fails
  // against the room's own start; the one in 2099 is a valid span but goes beyond the end of the
  // test.
  test.each([
    [
      '重复',
      { studentInfo: ['甲', '乙', '甲 '].map((testStudentName) => ({ testStudentName, testStudentSex: '男' })) },
      { code: 202, data: ['甲'] },
    ],
    ['不能为空', { studentInfo: [] }, { code: 201 }],
    ['评委教师不能为空', { gradeIDs: '' }, { code: 201 }],
    ['本校教师', { gradeIDs: STUDENT }, { code: 201 }],
    ['本校教师', { invigilateIDs: PRINCIPAL }, { code: 201 }],
    ['专业类型', { subjectID: 201 }, { code: 201 }],
    ['晚于', { testEndTime: '2001-01-01 09:00' }, { code: 201 }],
    ['格式', { testEndTime: '2099-02-31 09:00' }, { code: 201 }],
    ['考试时间内', { testEndTime: '2099-01-01 09:00' }, { code: 201 }],
    ['已结束', { testID: demoTests.finished }, { code: 201 }],
  ])('a refused room (%s) leaves nothing behind', async (text, changes, reply) => {
    // Comparing the lists matters most for the rows about teachers: createRoom checks them when
    // the room has already been inserted.
    const before = await roomsOf(demoTests.running)
    expect(await server.post(`${NEW}/addArtTest`, PRINCIPAL, newRoom(changes))).toMatchObject({
      ...reply,
      message: expect.stringContaining(text),
    })
    expect(await roomsOf(demoTests.running)).toEqual(before)
  })

  test('the wizard reads a spreadsheet, and its test takes the times of its room', async () => {
    // No times are given, so the first room has to supply them.
    const fields = { schoolID: 1, professionOneID: 1, testType: 1, testName: '周测', isAnonymity: 0 }
    const { testID } = (await server.post(`${OLD}/creatSchoolTest`, PRINCIPAL, fields)).data
    const url = `${OLD}/uploadTestStudentFile?testID=${testID}`
    expect((await sendFile(url, video, PRINCIPAL)).code).toBe(201)
    // The zeros pack into a small file but unpack to 60,000,000 bytes, more than the limit of 50 *
    // 1024 ** 2 = 52,428,800. This checks that the unpacked size counts, not the size of the
    // upload.
    const packed = Buffer.from(zipSync({ 'xl/worksheets/sheet1.xml': new Uint8Array(60_000_000) }))
    expect((await sendFile(url, packed, PRINCIPAL)).message).toContain('表格展开后过大')
    const { data: rows, incomplete } = await sendFile(url, readFileSync('tests/fixtures/examinees.xlsx'), PRINCIPAL)
    // A row that lacks something is reported with its row number and left out of the rows that can
    // be used.
    expect(incomplete).toEqual([{ row: 5, name: '无性别' }])
    expect(rows).toMatchObject(['张三', '李四100%', '张三'].map((testStudentName) => ({ testStudentName })))

    // The third row repeats the name of the first, and a room with a repeated name would be
    // refused.
    const room = newRoom({ testID, studentInfo: rows.slice(0, 2) })
    await server.post(`${OLD}/addArtTest`, PRINCIPAL, room)
    const [newest] = (await server.post(`${NEW}/GetSchoolTestList`, PRINCIPAL, {})).data.list
    // The times of the test equal those of the room to the minute, which is why inHours leaves out
    // the seconds.
    expect(newest).toMatchObject({ testName: '周测', startTime: room.testStartTime, endTime: room.testEndTime })
  })
})

describe('rights', () => {
  // The requests are sent in this order to the same server, so each one finds what the earlier
  // ones changed. Deleting the video comes last, after the requests that read or score the
  // examinee.
  const requestsAbout = (testID: number, id: number): [string, object][] => {
    const { testRoomID, testStudentID } = scored(id)
    return [
      [`${NEW}/GetSchoolRoomList`, { testID }],
      [`${NEW}/editSchoolTest`, { testID, testName: '改' }],
      [`${NEW}/ExportScoreList`, { testID }],
      [`${NEW}/addArtTestStudent`, { testRoomID, studentInfo: [{ testStudentName: '新', testStudentSex: '男' }] }],
      [`${OLD}/GetTestRoomInfo`, { testRoomID }],
      [`${OLD}/GetSchoolTestRoomStudentList`, { testRoomID }],
      [`${OLD}/ExportScoreList`, { testRoomID }],
      [`${OLD}/absenceAction`, { testStudentID: id, absenceType: 0 }],
      [`${OLD}/chooseTrackSet`, { id: testStudentID, testRoomID, choose_Track: 1 }],
      [`${OLD}/TrackGet`, { id: testStudentID, testRoomID }],
      [`${OLD}/getResidueTime`, { testStudentID: id }],
      [`${OLD}/getStudentScores`, scored(id)],
      [`${OLD}/scoresSet`, { ...scored(id), scores: 1 }],
      [`${OLD}/deleteTestStudentVideo`, { testStudentID: id }],
    ]
  }
  // What both a teacher of the room and the administrator may do. ExportScoreList stands here
  // once, for the sheet of a room; the administrator's row adds it a second time, for the sheet of
  // the whole test.
  const viewing = [
    'GetSchoolRoomList',
    'GetTestRoomInfo',
    'GetSchoolTestRoomStudentList',
    'ExportScoreList',
    'TrackGet',
    'getResidueTime',
    'getStudentScores',
  ]

  test.each([
    ['a student of the school', STUDENT, demoTests.running, 301, []],
    ["another school's administrator", PRINCIPAL, demoTests.ofAcademy, 801, []],
    ["another school's teacher", SCHOOL_TEACHER, demoTests.ofAcademy, 801, []],
    [
      'a teacher of the room',
      SECOND_SCHOOL_TEACHER,
      demoTests.running,
      301,
      [...viewing, 'absenceAction', 'chooseTrackSet', 'scoresSet'],
    ],
    [
      'the administrator',
      PRINCIPAL,
      demoTests.running,
      301,
      [...viewing, 'editSchoolTest', 'ExportScoreList', 'addArtTestStudent', 'deleteTestStudentVideo'],
    ],
  ])('%s', async (_who, user, testID, id, allowed) => {
    const granted = []
    for (const [path, fields] of requestsAbout(testID, id))
      if ((await server.post(path, user, fields)).code === 200) granted.push(path.split('/').at(-1))
    // Both sides are sorted, so the order doesn't matter but the number does: an action granted
    // under both controllers has to be listed twice.
    expect(granted.sort()).toEqual(allowed.toSorted())
  })

  test('a judge uploads nothing, an invigilator scores nothing, and anonymous judging hides the names', async () => {
    const fields = {
      schoolID: 1,
      professionOneID: 1,
      testType: 1,
      isAnonymity: '1',
      startTime: inHours(0),
      endTime: inHours(5),
    }
    const { testID } = (await server.post(`${NEW}/creatSchoolTest`, PRINCIPAL, fields)).data
    await server.post(`${NEW}/addArtTest`, PRINCIPAL, newRoom({ testID }))
    const [{ ID: testRoomID }] = await roomsOf(testID)
    // An examinee has two identifiers here: ID is what an upload takes, studentID is what scoring
    // takes.
    const { ID, studentID, num, testStudentName } = (await students(testRoomID))[0]!
    const examinee = { testStudentID: studentID, testRoomID }

    // Read as the invigilator, who sees the real name although the test is anonymous.
    expect(testStudentName).toBe('张三')
    // The elements of the array are awaited one after the other, so the judge's upload is refused
    // while there is no video yet, and not because there already is one.
    expect([(await upload(ID, 360, SECOND_SCHOOL_TEACHER)).code, (await upload(ID)).code]).toEqual([201, 200])
    expect((await server.post(`${OLD}/scoresSet`, SCHOOL_TEACHER, { ...examinee, scores: 60 })).code).toBe(201)
    // The three ways in which a judge could come across a name: the list, the details of one
    // examinee and the exported sheet.
    const seenByJudge = [
      await students(testRoomID, SECOND_SCHOOL_TEACHER),
      await server.post(`${OLD}/getStudentScores`, SECOND_SCHOOL_TEACHER, examinee),
      await sheetAt((await server.post(`${OLD}/ExportScoreList`, SECOND_SCHOOL_TEACHER, { testRoomID })).data.url),
    ]
    // The closing quote makes sure that the number ends there: without it, 考生1 would also be found
    // in 考生10.
    for (const seen of seenByJudge) expect(JSON.stringify(seen)).toContain(`考生${num}"`)
    expect(JSON.stringify(seenByJudge)).not.toContain('张三')
  })
})

describe('videos and scores', () => {
  test('a declared re-recording replaces the file, and a video ends an absence', async () => {
    // Marked as absent first, so that isAbsence: 0 further down can only come from the upload.
    await server.post(`${OLD}/absenceAction`, SCHOOL_TEACHER, { testStudentID: 102, absenceType: 1 })
    const before = uploadCount()
    // A file that isn't a video is refused. The counts below show that it leaves no upload behind
    // either.
    expect((await upload(102, 360, SCHOOL_TEACHER, '', Buffer.from('no video'))).code).toBe(201)
    await upload(102)
    // Remembered before it is replaced, because its path can't be found through the list
    // afterwards.
    const former = uploadAt((await students(demoRooms.small))[1]!.videoUrl[0]!)!
    await sendFile(
      `${OLD}/UploadTestStudentVideoApp?testStudentID=102&videoTimeLong=360${REPLACING}`,
      video,
      SCHOOL_TEACHER,
    )

    expect(await students(demoRooms.small)).toMatchObject([
      { isRecorded: [0] },
      { isRecorded: [1], isAbsence: 0 },
      { isRecorded: [0] },
    ])
    // One upload more than before, not two, and the former file is gone from the disk as well as
    // from the table.
    expect([uploadCount() - before, existsSync(former.path)]).toEqual([1, false])
    // A running test can't be deleted, so the clock first has to move past its end. Deleting the
    // test then removes its uploads too.
    setClock(now() + 91 * DAY)
    await server.post(`${OLD}/delegetTest`, PRINCIPAL, { testID: demoTests.running })
    expect(uploadCount()).toBe(before)
  })

  test('a repeated first take does not become the second, whose time is what the first left', async () => {
    const residue = async () =>
      (await server.post(`${OLD}/getResidueTime`, SCHOOL_TEACHER, { testStudentID: 501 })).data.residueTime
    const flags = async () => (await students(demoRooms.twoTakes))[0]!.isRecorded
    expect(await residue()).toBe(0)
    // The two takes share 360 seconds, so a first take of 400 leaves less than nothing.
    await upload(501, 400)
    expect(await residue()).toBeLessThan(0)
    // Declared as a replacement, it takes the place of the first take. Without that it would fill
    // the second one, as the upload after it does.
    await upload(501, 45, SCHOOL_TEACHER, REPLACING)
    // The time that is left follows the new take alone: 360 - 45 = 315. Had the former 400 seconds
    // been kept, it would still be negative.
    expect([await flags(), await residue()]).toEqual([[1, 0], 315])
    await upload(501, 0)
    expect(await flags()).toEqual([1, 1])
  })

  test('a score is final, as is its video, and the list shows the average', async () => {
    const check = async (user: string) => (await server.post(`${OLD}/teacherGetStudentScores`, user, scored(301))).code
    const score = async (user: string, scores: string, id = 301) =>
      (await server.post(`${OLD}/scoresSet`, user, { ...scored(id), scores })).code
    // The code 202 tells a judge that their own score is still to come. The administrator, who
    // doesn't judge here, gets 200.
    expect([await check(SECOND_SCHOOL_TEACHER), await check(PRINCIPAL)]).toEqual([202, 200])
    expect([await score(SECOND_SCHOOL_TEACHER, '100.5'), await score(SECOND_SCHOOL_TEACHER, '80', 303)]).toEqual([
      201, 201,
    ])
    // The 90 is refused because 85.5 already stands, and the check turns from 202 to 200 once the
    // score is there.
    expect([
      await score(SECOND_SCHOOL_TEACHER, '85.5'),
      await score(SECOND_SCHOOL_TEACHER, '90'),
      await check(SECOND_SCHOOL_TEACHER),
    ]).toEqual([200, 201, 200])
    await score(SCHOOL_TEACHER, '90')
    // The average of both judges, (85.5 + 90) / 2 = 87.75. If the refused 90 had replaced the
    // 85.5, it would be 90.
    expect((await students(demoRooms.pickedTracks))[0]!.scores).toBe(87.75)
  })

  test("a second invigilator's upload leaves the first one's video, and tells whose it is", async () => {
    const sent = (user: string, more: string) => upload(102, 360, user, more)
    // Its address changes once it is converted.
    const videoOf = async () => uploadIdIn((await students(demoRooms.small))[1]!.videoUrl[0]!)
    // At once: both lists were loaded when there was no video yet.
    const replies = await Promise.all([
      sent(SCHOOL_TEACHER, '&recordingID=a'),
      sent(SECOND_SCHOOL_TEACHER, '&recordingID=b'),
    ])
    // Either of the two may come first, so the rest of the test works with whichever was stored.
    const first = replies[0].code === 200 ? 'a' : 'b'
    expect(replies.map(({ code }) => code).toSorted()).toEqual([200, videoRefusals.hasVideo])
    const [count, kept] = [uploadCount(), await videoOf()]
    const refused = await sent(SECOND_SCHOOL_TEACHER, '&recordingID=c')
    expect(refused.message).toMatch(first === 'a' ? /陈老师于.+上传/ : /吴老师于.+上传/)
    // Naming c as a former recording gives no right to replace the stored one, since c was refused
    // and never stored.
    const anew = await sent(SECOND_SCHOOL_TEACHER, '&recordingID=d&formerRecordingIDs=c')
    expect([anew.code, await videoOf()]).toEqual([videoRefusals.hasVideo, kept])

    // Its answer was lost, and by now the judges have scored it.
    await server.post(`${OLD}/scoresSet`, SCHOOL_TEACHER, { ...scored(102), scores: 80 })
    // The same recordingID means that this very recording is already there, so it succeeds
    // although the examinee has scores. hasArrived compares the ids before it looks at the scores;
    // the other way round, a sender whose answer was lost would be refused.
    expect((await sent(SCHOOL_TEACHER, `&recordingID=${first}${REPLACING}`)).code).toBe(200)
    // A different recording is refused once there are scores, even when it is declared as a
    // replacement.
    expect((await sent(SCHOOL_TEACHER, `&recordingID=d${REPLACING}`)).code).toBe(videoRefusals.isScored)
    expect([uploadCount(), await videoOf()]).toEqual([count, kept])
  })

  test('a score for a video that was replaced meanwhile is refused', async () => {
    const detail = async () => (await server.post(`${OLD}/getStudentScores`, SCHOOL_TEACHER, scored(102))).data
    const score = async (fields: object) =>
      (await server.post(`${OLD}/scoresSet`, SCHOOL_TEACHER, { ...scored(102), scores: 80, ...fields })).code
    await upload(102)
    // What a judge has on the screen while the invigilator records anew.
    const { videoID } = await detail()
    await upload(102, 360, SCHOOL_TEACHER, REPLACING)
    // The empty teacherList shows that the refused score wasn't stored. The score with the current
    // videoID then goes through.
    expect([await score({ videoID }), (await detail()).teacherList]).toEqual([VIDEO_REPLACED, []])
    expect(await score({ videoID: (await detail()).videoID })).toBe(200)
  })

  test('a deleted video takes its scores along, and the next one is scored anew', async () => {
    await server.post(`${OLD}/deleteTestStudentVideo`, PRINCIPAL, { testStudentID: 601 })
    const [deleted, other] = await students(demoRooms.finished)
    // Only the scores of the examinee whose video was deleted are gone; the neighbour in the same
    // room keeps a number.
    expect([deleted!.scores, other!.scores]).toEqual(['', expect.any(Number)])
    await upload(601)
    await server.post(`${OLD}/scoresSet`, SCHOOL_TEACHER, { ...scored(601), scores: '60' })
    // Exactly 60, the new score alone. Any former score that had survived would take part in the
    // average.
    expect((await students(demoRooms.finished))[0]!.scores).toBe(60)
  })

  test("an examinee's number stays when others come or go, and the sheet has the same one", async () => {
    const testRoomID = demoRooms.small
    const numbers = async () => (await students(testRoomID)).map(({ num }) => num)
    const add = (testStudentName: string) =>
      server.post(`${NEW}/addArtTestStudent`, PRINCIPAL, {
        testRoomID,
        studentInfo: [{ testStudentName, testStudentSex: '男' }],
      })
    expect(await numbers()).toEqual([1, 2, 3])
    await add('钱七')
    // Removes number 2 directly from the table, leaving a gap.
    db.delete(roomExaminees).where(eq(roomExaminees.id, 102)).run()
    await add('孙八')
    // The gap stays and the next number follows the highest one. Numbering by place would give 1
    // to 4, and counting the three who are left would hand out 4 a second time.
    expect(await numbers()).toEqual([1, 3, 4, 5])
    const { url } = (await server.post(`${OLD}/ExportScoreList`, SCHOOL_TEACHER, { testRoomID })).data
    expect(utils.sheet_to_json<{ 序号: number }>(await sheetAt(url)).map(({ 序号 }) => 序号)).toEqual([1, 3, 4, 5])
  })

  test('the sheets hold scores as numbers and names as text, and their addresses expire', async () => {
    const { pickedTracks: testRoomID } = demoRooms
    // A name of 3 + 47 = 50 characters with a slash in it. The sheet of the whole test, exported
    // below, must still be found under its address.
    await server.post(`${NEW}/editSchoolTest`, PRINCIPAL, {
      testID: demoTests.running,
      testName: `../${'考'.repeat(47)}`,
    })
    await server.post(`${NEW}/addArtTestStudent`, PRINCIPAL, {
      testRoomID,
      studentInfo: [{ testStudentName: '=1+1', testStudentSex: '男' }],
    })
    await server.post(`${OLD}/scoresSet`, SECOND_SCHOOL_TEACHER, { ...scored(301), scores: '85.5', appraise: '好' })

    const { url } = (await server.post(`${OLD}/ExportScoreList`, SECOND_SCHOOL_TEACHER, { testRoomID })).data
    const sheet = await sheetAt(url)
    expect(utils.sheet_to_json(sheet)[0]).toMatchObject({
      状态: '已完成',
      分数: 85.5,
      吴老师评分: 85.5,
      吴老师评语: '好',
    })
    // Row 1 holds the headings, so row 8 is the seventh examinee, the one just added. The cell has
    // to be of type text and without a formula, or a spreadsheet program would calculate the name.
    expect([sheet.E8.t, sheet.E8.v, sheet.E8.f]).toEqual(['s', '=1+1', undefined])
    const whole = await sheetAt(
      (await server.post(`${NEW}/ExportScoreList`, PRINCIPAL, { testID: demoTests.running })).data.url,
    )
    expect(utils.sheet_to_json(whole)).toHaveLength(57)
    expect(await sheetAt('/baseFile/testStudent.xlsx')).toMatchObject({ A1: { v: '姓名' }, F1: { v: '曲目2调号' } })

    // The address from the first export worked above and is unknown eleven minutes later.
    setClock(now() + 11 * MINUTE)
    expect(await server.get(new URL(url).pathname)).toMatchObject({ code: 404 })
  })

  test('while a large sheet is written, others are served', async () => {
    const studentInfo = Array.from({ length: 1000 }, (_, place) => ({
      testStudentName: `${place}`,
      testStudentSex: '男',
    }))
    for (let room = 0; room < 2; room++) await server.post(`${NEW}/addArtTest`, PRINCIPAL, newRoom({ studentInfo }))
    const { url } = (await server.post(`${NEW}/ExportScoreList`, PRINCIPAL, { testID: demoTests.running })).data
    const served: string[] = []
    // Not awaited here, so the sheet is being fetched while the five requests below run. Each side
    // notes in served when it is done.
    const sheet = server.app.inject(new URL(url).pathname).then(({ statusCode }) => served.push(`sheet ${statusCode}`))
    for (let request = 0; request < 5; request++) await students(demoRooms.pickedTracks)
    served.push('others')
    await sheet
    // If the sheet were written in one go, it would hold up the requests and stand first in the
    // list.
    expect(served).toEqual(['others', 'sheet 200'])
  })

  test('who exports ever more sheets takes none from others', async () => {
    const { pickedTracks: testRoomID } = demoRooms
    const exportSheet = async (user: string) =>
      (await server.post(`${OLD}/ExportScoreList`, user, { testRoomID })).data.url
    const url = await exportSheet(SECOND_SCHOOL_TEACHER)
    // If all users shared one limit that dropped the oldest sheet, these 60 exports could push out
    // the one made before them.
    for (let count = 0; count < 60; count++) await exportSheet(PRINCIPAL)
    expect(await sheetAt(url)).toMatchObject({ A1: { v: '考场' } })
  })
})

describe('staff', () => {
  // The fields in more come last, so they can also replace schoolID, which is 1 otherwise.
  const change = (path: string, user: string, teacherUserCode: string, more: object = {}) =>
    server.post(`${STAFF}/${path}`, user, { schoolID: 1, teacherUserCode, ...more }).then(({ code }) => code)

  test('a new teacher signs in with the first password and sees no room of others', async () => {
    const fields = { schoolID: 1, teacherName: '王老师', teacherSex: '女' }
    expect((await server.post(`${STAFF}/SchoolAddTeacher`, SCHOOL_TEACHER, fields)).code).toBe(201)
    const { data: account } = await server.post(`${STAFF}/SchoolAddTeacher`, PRINCIPAL, fields)
    // The reply to adding a teacher is itself the set of fields that signing in takes.
    expect((await server.post('/user/loginPwd', undefined, account)).data.schoolList).toMatchObject([
      { schoolID: '1', isSchoolAdmin: '2' },
    ])
    // The test can be read but shows this teacher no rooms, while asking for the examinees of a
    // room is refused and gives no data.
    expect([
      await roomsOf(demoTests.running, account.userCode),
      await students(demoRooms.small, account.userCode),
    ]).toEqual([[], undefined])
  })

  test('duties and menus follow the role, and a school keeps its administrator', async () => {
    const identity = async () => (await server.post('/mangerTool/myIdentity', SCHOOL_TEACHER)).data
    expect(await change('setSchoolAdminTeacher', SCHOOL_TEACHER, SCHOOL_TEACHER, { type: 1 })).toBe(201)
    await change('setSchoolAdminTeacher', PRINCIPAL, SCHOOL_TEACHER, { type: 1 })
    // The new administrator role takes the place of the teacher role, and the right to upload as
    // an invigilator goes with it.
    expect([await identity(), (await upload(101)).code]).toEqual(['5', 201])
    expect(await change('deleteSchoolTeacher', SCHOOL_TEACHER, PRINCIPAL)).toBe(201)
    expect(await change('deleteSchoolTeacher', TEACHER, TEACHER, { schoolID: 2 })).toBe(201)

    await change('deleteSchoolTeacher', PRINCIPAL, SCHOOL_TEACHER)
    // Without the school, what is left is the role '101' in the public school, the same that
    // joinPublicSchool gives, and the room is closed to them.
    expect([await identity(), await students(demoRooms.small)]).toEqual(['101', undefined])
    expect((await server.post('/user/getUserSchool', SCHOOL_TEACHER)).data).toMatchObject([{ schoolID: '0' }])
  })

  test('a join request is decided once, and only by the person it is for', async () => {
    const [{ ID: recordID }] = (await server.post(`${STAFF}/getMySchoolDeal`, STUDENT)).data.list
    const decide = async (user: string, status: string) =>
      (await server.post(`${STAFF}/studentDealInfo`, user, { recordID, status })).code
    // Decided in this order: somebody else is refused, the student accepts, and the later '-1'
    // comes too late.
    expect([await decide(PRINCIPAL, '1'), await decide(STUDENT, '1'), await decide(STUDENT, '-1')]).toEqual([
      201, 200, 201,
    ])
    // School 2 is still listed, so the refused '-1' didn't undo the acceptance.
    expect((await server.post('/user/getUserSchool', STUDENT)).data).toMatchObject([
      { schoolID: '1' },
      { schoolID: '2' },
    ])
  })
})
