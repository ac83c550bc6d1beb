/*
 * Measures how long the requests for exam notices and for a school room's list take with plenty of
 * data, and how large their replies are. The data goes straight into the database: 1,000
 * examinees, notices for one judge and one examinee, and a room numbered up to 1,000. `measure`
 * then sends each request nine times through the test server, and reports the median time and the
 * size of the last reply.
 */
import { median, report } from './support/report'

// Static imports would be evaluated before these assignments, so the server's modules are imported
// dynamically below and find both variables set while they load.
process.env.TEST_CONTROLS = '1'
process.env.DATA_DIR = ''

const PEOPLE = 1000
const NOTICES = 100

const { testServer } = await import('../../server/kernel/testServer')
const { registerAccount } = await import('../../server/kernel/accounts')
const { db } = await import('../../server/kernel/database')
const { SCHOOL_TEACHER, TEACHER } = await import('../../server/features/account/demoAccounts')
const { insertEntry } = await import('../../server/features/exams/admission')
const { DemoExam } = await import('../../server/features/exams/demoExams')
const { entriesOf, EXAMINEE, JUDGE } = await import('../../server/features/exams/entries')
const { notifyEntries } = await import('../../server/features/exams/reminders')

const { demoRooms } = await import('../../server/features/school/demoTests')
const { examineeScores, examineeVideos, roomExaminees } = await import('../../server/features/school/tables')
const { seedVideos } = await import('../../server/media/seedVideos')

const { app, post } = await testServer()
const examId = DemoExam.running
db.transaction(() => {
  for (let place = 0; place < PEOPLE; place++) insertEntry(examId, registerAccount('').userCode, EXAMINEE)
  // Narrowed to the teacher who asks for the list later, so the hundred rounds fill that teacher's
  // notices and not those of other judges.
  const judges = entriesOf(examId, JUDGE).filter(({ userCode }) => userCode === TEACHER)
  for (let place = 0; place < NOTICES; place++) notifyEntries(judges, 'judgeInvitation')
})
const examinee = entriesOf(examId, EXAMINEE).at(-1)!
for (let place = 0; place < NOTICES; place++) notifyEntries([examinee], 'examScored')

async function measure(what: string, ask: () => Promise<unknown>, { ms, kB }: { ms: number; kB: number }) {
  const times = []
  let reply: unknown
  for (let round = 0; round < 9; round++) {
    const start = performance.now()
    reply = await ask()
    times.push(performance.now() - start)
  }
  report(what, median(times), 'ms', ms)
  report('  its size', JSON.stringify(reply).length / 1000, 'kB', kB)
}

/**
 * Returns a function instead of a promise, because `measure` has to start a new request in each
 * round.
 */
const list = (user: string, size: number) => () => post('/queryExaminationUserMsg', user, { size })
await measure('a judge’s page of notices', list(TEACHER, 10), { ms: 50, kB: 30 })
await measure('a judge’s hundred notices', list(TEACHER, NOTICES), { ms: 100, kB: 300 })
await measure('an examinee’s hundred notices', list(examinee.userCode, NOTICES), { ms: 100, kB: 300 })
/**
 * Needs the notices inserted above: with an empty list the destructuring would throw.
 */
const [{ id }] = (await list(TEACHER, 1)()).data.artExaminationAideMsgList
const open = () => post('/queryExaminationUserMsgOne', TEACHER, { recordID: id })
await measure('opening one of them', open, { ms: 20, kB: 100 })

const testRoomID = demoRooms.small
const { address } = seedVideos[0]!
db.transaction(() => {
  // Numbers 4 to 1,000 add 997 examinees, each with one video and one score by the same teacher
  // who then asks for the list.
  for (let num = 4; num <= PEOPLE; num++) {
    const row = { roomId: testRoomID, num, name: `考生${num}`, sex: '男' }
    const examineeId = db.insert(roomExaminees).values(row).returning().get().id
    db.insert(examineeVideos).values({ examineeId, take: 1, address, seconds: 100 }).run()
    db.insert(examineeScores).values({ examineeId, judge: SCHOOL_TEACHER, score: 80 }).run()
  }
})
const room = () => post('/artTestController/GetSchoolTestRoomStudentList', SCHOOL_TEACHER, { testRoomID })
await measure('the list of a full school room', room, { ms: 200, kB: 500 })
await app.close()
