/*
 * Presses a button for every endpoint declared once, against a running back end, and checks that
 * the app's report agrees with what was stored. Each case signs in, prepares what the press needs,
 * and loses the answer to the first press although the work was done. The two tests then press
 * again, shortly after and much later. Whether something happened is read from the back end's
 * count of written rows, and the clocks of app and back end are moved together.
 */
import type { Window } from 'happy-dom'
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { feedback } from '@/shell/feedback'
import { localPath } from '@/shell/localFiles'
import type { Attempt } from '@/utils/attempt'
import type { Reply } from '@/utils/request'
import type { OnceEndpoint } from '@contract/api'
import { REPEATED_WITHIN } from '@contract/attempts'
import { startBackend } from '../../tests/backend'

const [STUDENT, TEACHER, PRINCIPAL, SCHOOL_TEACHER, JUDGE] = ['100101', '101001', '100001', '100002', '100003']
const [PHONE, NEW_PHONE, EMAIL] = ['13800000101', '13912345678', 'someone@school.example']
const PASSWORD = 'art12345'
const PICTURE = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

/**
 * Awaited at the top level because the address must be known before the app's modules are loaded
 * below.
 */
const [backend, stopBackend] = await startBackend()
afterAll(stopBackend)

// As if the back end had served the app: the request layer takes its address when it is loaded.
;(window as unknown as Window).happyDOM.setURL(backend.url)
/**
 * Static imports would run before the body of this module, and so before the address is set; hence
 * everything that reaches the request layer is imported dynamically.
 */
const security = await import('@/interface/account/security')
const { sendSignInCode, signInByCode, signInByPassword } = await import('@/interface/account/signIn')
const { submitActivity } = await import('@/interface/activities/activityApi')
const { uploadBook } = await import('@/interface/books')
const { saveCourse } = await import('@/interface/courseAuthoring')
const { createCourseOrder } = await import('@/interface/courses')
const { addArtScoreLog, getCreatorTasks } = await import('@/interface/creator')
const { createExam, remindExaminees } = await import('@/interface/exams')
const member = await import('@/interface/member')
const { velmoraApi } = await import('@/interface/points')
const { saveComment } = await import('@/interface/posts/interactions')
const { savePost } = await import('@/interface/posts/posts')
const { listGeneralBank, sendQuestionFeedback } = await import('@/interface/questions/practice')
const { addTeacher } = await import('@/interface/school/members')
const rooms = await import('@/interface/school/rooms')
const schoolTests = await import('@/interface/school/tests')
const { submitApplication } = await import('@/interface/teacherApplication')
const wallet = await import('@/interface/wallet')
const { createAttempt } = await import('@/utils/attempt')
const { $post } = await import('@/utils/request')
const { beginSession } = await import('@/utils/session')
const { useAction } = await import('./action')

/**
 * Replaces the current session, so a later call changes the user that the following requests act
 * for. The token comes from the reply itself, or else from its data.
 */
async function signIn(userCode: string) {
  const { data, token } = (await signInByPassword(userCode, PASSWORD))!
  beginSession(data, token ?? data.token!)
}

/**
 * Sends a code, reads it from the back end and has it checked. The check gets an attempt of its
 * own, apart from the one the button is pressed with. The code is returned for forms that must
 * send it again.
 */
async function prove(phoneNumber: string, type: '1' | '4' | '5') {
  await security.sendArtPhoneCode(phoneNumber, type)
  const code = await backend.code(phoneNumber)
  await security.checkPhoneCode(phoneNumber, code, type, createAttempt())
  return code
}

/**
 * Yields the code that the WeChat buttons pass on as their grant.
 */
async function authoriseWeChat() {
  const { data } = (await $post('/standIn/wechat/authorise', { account: 'wx-new' }))!
  return data.code
}

/**
 * The code can be read only after the request to send it has finished, so the two steps are
 * chained.
 */
const receiveCode = (phoneNumber: string, type: '1' | '2') =>
  security.sendArtPhoneCode(phoneNumber, type).then(() => backend.code(phoneNumber))

const receiveSignInCode = (phoneNumber: string) => sendSignInCode(phoneNumber).then(() => backend.code(phoneNumber))

/**
 * The Swedish locale writes dates as 2030-01-31 08:00:00. The fixed time zone keeps the result the
 * same on a machine set to another one.
 */
const localTime = new Intl.DateTimeFormat('sv', { dateStyle: 'short', timeStyle: 'medium', timeZone: 'Asia/Shanghai' })
/**
 * Worked out once while the module loads, from the real clock, as the fake one is installed only
 * before each test. They lie one and two hours ahead.
 */
const [soon, later] = [1, 2].map((hours) => localTime.format(Date.now() + hours * 3_600_000)) as [string, string]

const schoolTest = { schoolID: 1, professionOneID: 1, testType: 1, isAnonymity: '0' } as const
const room = {
  testID: 1,
  testRoom: '琴房9',
  subjectID: 101,
  invigilateIDs: SCHOOL_TEACHER,
  gradeIDs: JUDGE,
  testStartTime: soon,
  testEndTime: later,
  studentInfo: [{ testStudentName: '张三', testStudentSex: '男' }],
}

interface Button {
  /**
   * Without a user, the student presses.
   */
  user?: string
  /** Makes the press possible; each press gets the result. */
  prepare?: () => Promise<unknown>
  /**
   * A parameter of type never lets each button declare the type of its own prepared value, since a
   * function that takes a string or a tuple is assignable to this one. The price is that nothing
   * checks the declared type against what prepare yields.
   */
  press: (attempt: Attempt, prepared: never) => Reply<unknown>
}

/** A button for every endpoint that is declared `once`: without one for a new endpoint, the type check fails. */
const buttons: Record<OnceEndpoint, Button> = {
  'POST /user/phoneRegister': {
    prepare: () => receiveSignInCode(PHONE),
    press: (attempt, code: string) => signInByCode(PHONE, code, attempt),
  },
  'POST /user/wxAppForPhone': {
    prepare: async () => {
      await backend.set(STUDENT, { phoneNumber: '' })
      // The order must match the tuple that press takes apart: first the code, then the grant.
      return Promise.all([receiveCode(NEW_PHONE, '1'), authoriseWeChat()])
    },
    press: (attempt, [code, grant]: [string, string]) => security.bindPhoneToWeChat(NEW_PHONE, code, grant, attempt),
  },
  'POST /user/wxForPhone': {
    prepare: () => Promise.all([receiveSignInCode(NEW_PHONE), authoriseWeChat()]),
    press: (attempt, [verificationCode, grant]: [string, string]) =>
      security.joinWeChat(grant, { phoneNumber: NEW_PHONE, verificationCode }, attempt),
  },
  'POST /user/checkPhoneCode': {
    prepare: () => receiveCode(PHONE, '1'),
    press: (attempt, code: string) => security.checkPhoneCode(PHONE, code, '1', attempt),
  },
  'POST /schoolInfoController/setPassword': {
    // The new password is sent without a code, so the number is proved beforehand.
    prepare: () => prove(PHONE, '1'),
    press: (attempt) => security.setPassword('abcd1234', STUDENT, attempt),
  },
  'POST /user/cancelAccount': {
    prepare: () => receiveCode(PHONE, '2'),
    press: (attempt, code: string) => security.cancelAccount(PHONE, code, attempt),
  },
  'POST /api/CertifiedController/realNameAuthenticate': {
    prepare: async () => localPath(new File([PICTURE], 'card.png', { type: 'image/png' })),
    press: (attempt, picture: string) =>
      security.realNameAuthenticate('林晓棠', '42010220080512002X', { portrait: picture, national: picture }, attempt),
  },
  'POST /schoolInfoController/changerPassword': {
    press: (attempt) => security.changerPassword(PASSWORD, 'abcd1234', attempt),
  },
  'POST /schoolInfoController/changePhone': {
    // One after the other: the present number is proved with type '4', then the new one with type
    // '5'. The press itself sends only the new number.
    prepare: () => prove(PHONE, '4').then(() => prove(NEW_PHONE, '5')),
    press: (attempt) => security.changePhone(NEW_PHONE, attempt),
  },
  'POST /user/SetEmail': {
    prepare: () => security.sendEmailCode(EMAIL, '1').then(() => backend.code(EMAIL)),
    press: (attempt, code: string) => security.setEmail(EMAIL, code, '1', attempt),
  },
  'POST /api/Member/bindInviteCode': {
    async prepare() {
      // The invitation belongs to the teacher, so the session changes to the teacher and back.
      // Without the second sign-in, the teacher would press the button and use their own code.
      await signIn(TEACHER)
      const invitation = await member.getInvitation()
      await signIn(STUDENT)
      return invitation!.inviteCode
    },
    press: (attempt, code: string) => member.bindInviteCode(code, attempt),
  },
  'POST /api/Member/redeem': { press: (attempt) => member.redeemCode('TOLVAR2026', attempt) },
  'POST /api/VelMora/DailySign': { press: velmoraApi.dailySign },
  'POST /api/VelMora/ClaimTaskReward': {
    // Signs in for the day with a separate attempt, so that only the claim belongs to the attempt
    // under test.
    prepare: () => velmoraApi.dailySign(createAttempt()),
    press: (attempt) => velmoraApi.claimTaskReward(1, attempt),
  },
  'POST /api/VelMora/Lottery': {
    // Nine chances are more than the three presses that a test makes at most.
    prepare: () => backend.set(STUDENT, { lotteryChances: 9 }),
    press: velmoraApi.lottery,
  },
  'POST /api/VelMora/LotteryExchange': {
    prepare: () => backend.set(STUDENT, { points: 1000 }),
    press: velmoraApi.lotteryExchange,
  },
  'POST /api/VelMora/ExchangeItem': {
    prepare: () => backend.set(STUDENT, { points: 1000 }),
    press: (attempt) => velmoraApi.exchangeItem(1, attempt),
  },
  'POST /Withdraw': { user: TEACHER, press: (attempt) => wallet.requestWithdrawal('100', 1, attempt) },
  'POST /AddUserBankAccount': {
    user: TEACHER,
    press: (attempt) =>
      wallet.addBankAccount({ accountType: '支付宝', accountName: '林静', aliPayAccount: PHONE }, attempt),
  },
  'POST /api/CouseOrder/create': {
    // This function yields the order's data alone, so the data is wrapped in the reply shape that
    // a button must return. A rejection passes through the await and never reaches the wrapper.
    press: async (attempt) => ({ code: 200, data: await createCourseOrder(11, attempt) }),
  },
  'POST /Publish/SavePublish': {
    press: (attempt) => savePost({ content: '练琴', pngORMp4Type: 'png', isPublished: 1 }, attempt),
  },
  'POST /Publish/pendComment': {
    press: (attempt) => saveComment({ workId: 1, workType: 'post', author: TEACHER }, '好听', [], attempt),
  },
  'POST /artExaminationController/AddExamination': {
    press: (attempt) =>
      createExam(
        { examinationName: '月考', bigcategoryID: 1, specialID: 1, startTime: soon, totalTime: 60, gradePattern: 1 },
        attempt,
      ),
  },
  'POST /artExaminationController/allPostUserMsg': {
    user: TEACHER,
    press: (attempt) => remindExaminees(2100, attempt),
  },
  'POST /AddCouseInfoVode': {
    user: TEACHER,
    press: (attempt) =>
      saveCourse({ specialID: 3, title: '新课', introduce: '八个字的课程简介', isSelf: 1, isAssemble: 0 }, attempt),
  },
  'POST /openPlatformController/AddUserArtScoreLog': {
    user: TEACHER,
    // The task comes from the teacher's own list, as the session is already theirs when prepare
    // runs.
    prepare: async () => (await getCreatorTasks())![0],
    press: (attempt, task: Parameters<typeof addArtScoreLog>[0]) => addArtScoreLog(task, attempt),
  },
  'POST /api/CertifiedController/AuthenticateSubmit': {
    // The proved code is kept, because the application sends it once more as myCode.
    prepare: () => prove(PHONE, '1'),
    press: (attempt, myCode: string) =>
      submitApplication(
        {
          name: '李晓棠',
          sex: '女',
          phoneNumber: PHONE,
          myCode,
          adress: '湖北省-武汉市-武昌区',
          professionOneID: 5,
          ProfessionalType: 1,
          creativeContent: JSON.stringify([{ subcategory: { id: 101, value: '钢琴' } }]),
        },
        attempt,
      ),
  },
  'POST /api/HuoDong/submit': {
    user: TEACHER,
    press: (attempt) =>
      submitActivity(
        {
          title: '合唱排练',
          startTime: soon,
          endTime: later,
          enrollmentEndTime: soon,
          location: '排练厅',
          latitude: 30.5,
          longitude: 114.3,
          maxEnrollment: 10,
          organizer: '合唱团',
          description: '欢迎参加',
          content: '<p>详情</p>',
          coverImg: '/uploads/cover.jpg',
          visibility: 'Public',
        },
        attempt,
      ),
  },
  'POST /feedbackController/feedbackQuestion': {
    prepare: async () => (await listGeneralBank({}))![0],
    press: (attempt, question: Parameters<typeof sendQuestionFeedback>[0]) =>
      sendQuestionFeedback(question, '答案有误', 'A', attempt),
  },
  'POST /schoolInfoController/SchoolAddTeacher': {
    user: PRINCIPAL,
    press: (attempt) => addTeacher('1', '新老师', '女', attempt),
  },
  'POST /artTestController/scoresSet': {
    user: JUDGE,
    // Takes a student from room 3, the same room that the score is then saved for. An empty room
    // would make prepare throw and fail the test before any press.
    prepare: async () => (await rooms.getRoomStudents(3, 1))![0]!.studentID,
    press: (attempt, testStudentID: number) =>
      rooms.saveScore({ testStudentID, testRoomID: 3 }, undefined, '90', '很好', attempt),
  },
  'POST /artSchoolNewController/creatSchoolTest': {
    user: PRINCIPAL,
    press: (attempt) => schoolTests.createSchoolTest({ ...schoolTest, startTime: soon, endTime: later }, attempt),
  },
  'POST /artTestController/creatSchoolTest': {
    user: PRINCIPAL,
    press: (attempt) => schoolTests.createWizardTest({ ...schoolTest, testName: '周测' }, attempt),
  },
  'POST /artSchoolNewController/addArtTest': {
    user: PRINCIPAL,
    press: (attempt) => schoolTests.createTestRoom(room, attempt),
  },
  'POST /artTestController/addArtTest': {
    user: PRINCIPAL,
    press: (attempt) => schoolTests.createWizardRoom(room, attempt),
  },
  'POST /artSchoolNewController/addArtTestStudent': {
    user: PRINCIPAL,
    press: (attempt) => rooms.addRoomStudent(1, { testStudentName: '赵六', testStudentSex: '男' }, attempt),
  },
  'POST /api/Book/upload': {
    prepare: async () => localPath(new File(['第一章 气息'], '练声笔记.txt')),
    press: (attempt, path: string) => uploadBook(path, 3, attempt),
  },
}

/**
 * The path alone names the endpoint to the fault switch and in the test titles: 'POST /Withdraw'
 * gives '/Withdraw'.
 */
const cases = Object.entries(buttons).map(([name, button]) => ({ path: name.split(' ')[1]!, ...button }))

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  // Only the clocks are faked. Real timers keep running, so that requests over the network can
  // finish.
  vi.useFakeTimers({ toFake: ['Date', 'performance'] })
})
// The buttons change stored data, such as passwords and phone numbers, that later cases sign in
// with or rely on.
afterEach(() => backend.post('/test/reset'))

/**
 * Both sides must age by the same time, or app and back end would disagree on how old an attempt
 * is.
 */
async function wait(time: number) {
  vi.advanceTimersByTime(time)
  await backend.clock({ advance: time })
}

/**
 * Loses the answer, also when it is asked for again. The result presses the button again, and compares what the app says
 * with what happens.
 */
async function loseAnswer({ path, user = STUDENT, prepare, press }: (typeof cases)[number]) {
  await signIn(user)
  // Comes after the sign-in, since most preparations act for the signed-in user, and runs once:
  // all presses of a test share its result, such as one code.
  const prepared = (await prepare?.()) as never
  // One run serves all presses of a test, so what it keeps of a failed attempt carries over to the
  // next press.
  const { run } = effectScope().run(useAction)!
  async function pressButton() {
    // Rows are counted around each press. A repetition that is merely given the earlier result
    // writes none, so isDone stays false.
    const before = await backend.writtenRows()
    const saysDone = await run({ send: (attempt) => press(attempt, prepared) })
    const isDone = (await backend.writtenRows()) > before
    return { saysDone, isDone, toast: feedback.toast?.text }
  }
  await backend.fault(path, { loseAnswer: true, times: 2 })
  // Confirms the starting point of both tests: the back end did the work while the app reports a
  // failure.
  expect(await pressButton()).toMatchObject({ saysDone: false, isDone: true })
  return pressButton
}

test.each(cases)('$path: pressed again after a lost answer, it reports the first success', async (button) => {
  const press = await loseAnswer(button)
  await wait(20_000)
  // The app now reports success although no row was added, so the result is that of the first
  // press.
  expect(await press()).toMatchObject({ saysDone: true, isDone: false })
  const next = await press()
  // A further press may be accepted or refused, depending on the endpoint. Either is right as long
  // as rows are written exactly when the app says it is done.
  expect(next, 'an action of its own').toMatchObject({ isDone: next.saysDone })
})

test.each(cases)('$path: pressed again much later, it is an action of its own', async (button) => {
  const press = await loseAnswer(button)
  // One millisecond beyond the period in which a press counts as a repetition.
  await wait(REPEATED_WITHIN + 1)
  const next = await press()
  expect(next).toMatchObject({ isDone: next.saysDone })
})
