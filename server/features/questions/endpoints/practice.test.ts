/*
 * Drives the practice, mistake, collection and training endpoints over HTTP, as a client would,
 * and checks what they report afterwards. One server is started for the whole file and reset
 * before each test, so tests share no answers and may run in any order. A typical test draws
 * questions, builds right or wrong answers from the marks in the records, uploads them and then
 * asks for counts or lists. The helpers read `server` and `student` at the time of the call, so a
 * test can switch the user by assigning `student`.
 */
import { beforeAll, beforeEach, describe, expect, it } from 'vitest'
import { testServer } from '../../../kernel/testServer'

/**
 * `isCorrect` is the string "1" or "0" on an option, while `clickSelcet` is a boolean that tells
 * whether the user chose it.
 */
interface Listed {
  id: number
  questionTypeID: number
  collectionLevel: number
  questionBankAnswerList: { answerOptions: string; isCorrect: string; selected: string; clickSelcet: boolean }[]
}

interface Page {
  list: Listed[]
  totalRows: number
}

let server: Awaited<ReturnType<typeof testServer>>
/**
 * Assigned again before each test, because the teacher test near the end changes it.
 */
let student = '100101'

beforeAll(async () => {
  server = await testServer()
})
beforeEach(async () => {
  student = '100101'
  await server.post('/test/reset')
})

const plate = { bigCategoryID: '1', sectionID: '3' }
/**
 * `fields` is spread last, so a test reaches another plate by passing, for example, `sectionID:
 * '2'`.
 */
const send = (path: string, fields: object = {}) => server.post(path, student, { ...plate, ...fields })
const ask = async (path: string, fields?: object) => (await send(`/questionInfoController/${path}`, fields)).data

/**
 * The drawing endpoint reads capitalised names such as `SectionID`, so the lower-case ones of
 * `plate` do not steer it; another section must be passed here in capitals.
 */
async function draw(count = 10, fields: object = {}): Promise<Listed[]> {
  const wanted = { RandomNum: String(count), SectionID: '3', BigCategoryID: '1', QuestionTypeID: '1', ...fields }
  return (await send('/questionBankController/ListQuestionBank', wanted)).data.list
}

/**
 * Finds only the first option with that mark. For a multiple choice with several right options,
 * "1" therefore gives just a part of the right answer.
 */
const letterOf = (question: Listed, isCorrect: '0' | '1') =>
  question.questionBankAnswerList.find((option) => option.isCorrect === isCorrect)!.answerOptions

const entries = (questions: Listed[], isCorrect: '0' | '1') =>
  questions.map((question) => ({ questionID: String(question.id), selectAnswer: letterOf(question, isCorrect) }))

/**
 * Sends the same answers under both names; tests add an `uploadKey` or training fields through
 * `fields`.
 */
const upload = (recordModel: object[], fields: object = {}) =>
  send('/questionInfoController/uploadQuestionRecord', { recordModel, recordModel_2: recordModel, ...fields })

describe('practice', () => {
  it('counts every answered question once, however often its answer arrives', async () => {
    const paper = await draw()
    // Three wrong answers and seven right ones, hence the 10 records and 3 errors expected below.
    const answers = [...entries(paper.slice(0, 3), '0'), ...entries(paper.slice(3), '1')]
    await upload(answers)
    // No `uploadKey` is sent, so the repeat is not recognised as such; the counts hold because a
    // question keeps one answer per user.
    await upload(answers)

    const counts = await ask('GetMyQuestionInfo')
    expect(counts).toMatchObject({ totalRecords: 10, errorRecords: 3 })
    const left = await ask('GetNoDoQuestionSort')
    expect(left).toHaveLength(counts.totalQuestions - 10)
    // Holds because a draw puts unanswered questions first, and more than 30 of them are left.
    expect((await draw(30)).every(({ id }) => left.includes(id))).toBe(true)
  })

  it('spreads the right options of multiple choices, and marks each in the order in which the phone holds it', async () => {
    const choices = await draw(100, { QuestionTypeID: '2' })
    const rightOf = ({ questionBankAnswerList }: Listed) =>
      questionBankAnswerList.flatMap(({ isCorrect, answerOptions }) => (isCorrect === '1' ? answerOptions : []))
    // If the options were not spread, A and C would be right far too often; fewer than a third of
    // the questions may have that pair.
    expect(choices.filter((question) => rightOf(question).join('') === 'AC').length).toBeLessThan(choices.length / 3)

    // A question whose stored right options are C and D is needed, so that a phone's order with A
    // and C right differs from the stored one.
    const moved = choices.find((question) => rightOf(question).join('') === 'CD')!
    // Uploads one answer, then reads back the letters marked as chosen in the newest record.
    const answer = async (selectAnswer: string, correctAnswer: string) => {
      await upload([{ questionID: String(moved.id), selectAnswer, correctAnswer }])
      const { list }: Page = await ask('GetMyQuestionRecored', { page: '1', size: '10' })
      return list[0]!.questionBankAnswerList.flatMap((option) => (option.clickSelcet ? option.answerOptions : []))
    }
    // The phone names C and D as right, just as stored, so its A and C stay A and C, and the
    // answer is wrong.
    expect(await answer('A,C', 'C,D')).toEqual(['A', 'C'])
    expect(await ask('GetMyQuestionInfo')).toMatchObject({ totalRecords: 1, errorRecords: 1 })
    // Now the phone holds the right options at A and C. Its choice of A and C is therefore stored
    // as C and D, and the answer is right.
    expect(await answer('A,C', 'A,C')).toEqual(['C', 'D'])
    // Still one record: the second answer replaced the first, and the error went with it.
    expect(await ask('GetMyQuestionInfo')).toMatchObject({ totalRecords: 1, errorRecords: 0 })
  })

  it('takes no answer from a question that was only listened to', async () => {
    // An empty `selectAnswer` means that nothing was chosen, and such an entry must not become a
    // wrong answer.
    await upload((await draw(2)).map(({ id }) => ({ questionID: String(id), selectAnswer: '' })))
    expect(await ask('GetMyQuestionInfo')).toMatchObject({ totalRecords: 0 })
  })

  it('counts a part of the right options as right, and any wrong one as wrong', async () => {
    const [first, second] = await draw(2, { QuestionTypeID: '2' })
    // One wrong and one right option together, which has to count as wrong.
    const both = `${letterOf(second!, '0')},${letterOf(second!, '1')}`
    await upload([...entries([first!], '1'), { questionID: second!.id, selectAnswer: both }])
    expect(await ask('GetDoQuestionInfo')).toEqual([
      { id: second!.id, isCorrect: 0 },
      { id: first!.id, isCorrect: 1 },
    ])
  })

  it('pages the answered questions with their marks, the latest first', async () => {
    const paper = await draw(23)
    await upload(entries(paper, '0'))
    const pages: Page[] = await Promise.all(
      ['1', '2', '3'].map((page) => ask('GetMyQuestionRecored', { page, size: '10' })),
    )
    // 23 answers in pages of 10 leave 3 for the last page.
    expect(pages.map(({ list }) => list.length)).toEqual([10, 10, 3])
    // The pages joined give the upload order reversed, which also shows that no question is
    // repeated or dropped between pages.
    expect(pages.flatMap(({ list }) => list).map(({ id }) => id)).toEqual(paper.map(({ id }) => id).reverse())
    const marks = pages[0]!.list[0]!.questionBankAnswerList.map(
      ({ isCorrect, clickSelcet }) => `${isCorrect}${clickSelcet}`,
    )
    // The wrong option that was chosen is the only one marked both "0" and true.
    expect(marks.filter((mark) => mark === '0true')).toHaveLength(1)
  })

  it('keeps the school bank apart, and closed to other schools', async () => {
    const fields = { RandomNum: '10', SectionID: '3', BigCategoryID: '1', SchoolRelease: '1' }
    const drawFor = async (SchoolID: string): Promise<Listed[]> =>
      (await send('/schoolQuestionController/schoolListQuestionBank', { ...fields, SchoolID })).data.list
    // The student belongs to school 1, so another school's bank looks empty instead of giving an
    // error.
    expect(await drawFor('2')).toEqual([])

    const paper = await drawFor('1')
    await send('/questionInfoController/school_uploadQuestionRecord', { recordModel: entries(paper, '1') })
    expect(await ask('school_GetMyQuestionInfo', { schoolID: '1' })).toMatchObject({ totalRecords: 10 })
    expect(await ask('school_GetMyQuestionInfo', { schoolID: '2' })).toMatchObject({
      totalQuestions: 0,
      totalRecords: 0,
    })
    // Answers to school questions must not leak into the counts of the general bank.
    expect(await ask('GetMyQuestionInfo')).toMatchObject({ totalRecords: 0 })
  })
})

describe('the wrong-question book', () => {
  const mistakes = async () => (await ask('GetAmountErrorInfo')).allErrTotalRecords

  it('lists mistakes by page and by knowledge point', async () => {
    await upload(entries(await draw(35), '0'))
    expect(await ask('GetAmountErrorInfo')).toEqual({
      todayErrTotalRecords: 35,
      allErrTotalRecords: 35,
      amountTotalRecords: 35,
    })
    // Pages 1 to 3 take 30 of the 35 mistakes, so page 4 holds 5, while `totalRows` still tells
    // the whole number.
    const last: Page = await ask('GetMyQuestionRecored', { isError: '1', page: '4', size: '10' })
    expect([last.list.length, last.totalRows]).toEqual([5, 35])

    const points: { knowledgePointID: string; totalRecords: string }[] = await ask('GetErrorInfo')
    // The sum is 35 only if each mistake is counted under exactly one knowledge point.
    expect(points.reduce((sum, point) => sum + Number(point.totalRecords), 0)).toBe(35)
    const [{ knowledgePointID, totalRecords }] = points as [(typeof points)[0]]
    const ofPoint: Page = await ask('GetMyQuestionRecored', { isError: '1', knowledgePointID })
    expect(String(ofPoint.totalRows)).toBe(totalRecords)
  })

  // The first number is the count after the wrong answer, the others follow after each right one.
  // Setting 0 keeps the mistake for good, 1 removes it at the first right answer, 3 at the third.
  it.each([
    [0, [1, 1, 1, 1]],
    [1, [1, 0, 0, 0]],
    [3, [1, 1, 1, 0]],
  ])(
    'with the setting %i it holds %j mistakes after right answers, each of which may arrive twice',
    async (clearErrorSet, expected) => {
      await ask('clearErrorSet', { clearErrorSet })
      expect(await ask('getClearErrorSet')).toEqual({ clearErrorSet })
      const [question] = await draw(1)
      await upload(entries([question!], '0'))
      const held = [await mistakes()]
      for (let time = 0; time < 3; time++) {
        await upload(entries([question!], '1'), { uploadKey: String(time) })
        // The same key again must change nothing. If repeats counted, setting 3 would see four
        // right answers after two rounds and lose the mistake one round early.
        await upload(entries([question!], '1'), { uploadKey: String(time) })
        held.push(await mistakes())
      }
      expect(held).toEqual(expected)
    },
  )

  it('is cleared for one plate only', async () => {
    // Four mistakes go to section 3 and three to section 2; clearing with the default plate must
    // leave the three.
    await upload([...entries(await draw(4), '0'), ...entries(await draw(3, { SectionID: '2' }), '0')])
    await ask('clearError')
    expect(await mistakes()).toBe(0)
    expect((await ask('GetAmountErrorInfo', { sectionID: '2' })).allErrTotalRecords).toBe(3)
  })
})

describe('the collection', () => {
  const setLevel = (question: Listed, collectionLevel: string) =>
    send('/questionInfoController/SetCollectionLevel', { recordID: String(question.id), collectionLevel })
  const ids = async (fields: object): Promise<number[]> =>
    (await ask('GetCollectionQuestionRecored', fields)).list.map(({ id }: Listed) => id)

  it('filters by level, turns its order round and forgets on demand', async () => {
    const [first, second, third] = (await draw(3)) as [Listed, Listed, Listed]
    for (const question of [first, second, third]) await setLevel(question, '1')
    // A new level for a star already held does not move it, so `second` stays in the middle of the
    // order below.
    await setLevel(second, '2')
    const order = [third.id, second.id, first.id]
    expect(await ids({ collectionLevel: '', sortType: '2' })).toEqual(order)
    expect(await ids({ collectionLevel: '0', sortType: '3' })).toEqual(order.toReversed())
    expect(await ids({ collectionLevel: '2' })).toEqual([second.id])
    expect(await ask('GetCollectionInfo')).toMatchObject({
      allTotalRecords: 3,
      importTotalRecords: 2,
      veryImportTotalRecords: 1,
    })

    // Level 0 takes the star away, and the reply counts the two that are left.
    expect((await setLevel(third, '0')).data).toEqual({ nowCollectionCount: 2 })
    expect(await ids({ todayCollection: '1' })).toEqual([second.id, first.id])
  })

  it('holds fifty questions of a non-member, and more of a member', async () => {
    const paper = await draw(51)
    const replies = []
    for (const question of paper) replies.push((await setLevel(question, '1')).code)
    // Indexes 0 to 49 are accepted, so the first refusal is that of the 51st question.
    expect(replies.indexOf(201)).toBe(50)
    await server.post('/test/set', undefined, { userCode: student, isVip: '1' })
    // The question refused a moment ago goes in once the user is a member.
    expect((await setLevel(paper[50]!, '1')).data).toEqual({ nowCollectionCount: 51 })
  })
})

it("raises a knowledge point's difficulty after a good training", async () => {
  const [tile] = await ask('GetTrainInfo')
  const point = { knowledgePointID: tile.KnowledgePointID }
  const levelNow = async () => (await ask('GetQuestionsDifficultyLevel', point)).DifficultyLevel
  const easy: number[] = await ask('GetNoTrainInfo', { ...point, difficulty: '1' })
  // Passing `ID` fetches one certain question instead of a random draw, which turns the untrained
  // ids into full records.
  const questions = await Promise.all(easy.map(async (ID) => (await draw(1, { ID }))[0]!))

  expect(await levelNow()).toBe(1)
  // `type` "1" together with `correctDouble` is what makes the upload count as a training; the
  // answers alone would leave the level as it is.
  await upload(entries(questions, '1'), { ...point, type: '1', correctDouble: '1.0000' })
  expect(await levelNow()).toBe(2)
  expect(await ask('GetNoTrainInfo', { ...point, difficulty: '1' })).toEqual([])
  expect((await ask('GetTrainInfo'))[0].totalRecords).toBe(easy.length)
})

it('shows a practised book to the teacher', async () => {
  // This account has answers, mistakes and stars right after a reset, without any upload.
  student = '101001'
  for (const [path, field] of [
    ['GetMyQuestionInfo', 'errorRecords'],
    ['GetAmountErrorInfo', 'allErrTotalRecords'],
    ['GetCollectionInfo', 'veryImportTotalRecords'],
  ]) {
    expect((await ask(path!))[field!], path).toBeGreaterThan(0)
  }
})

it('lists only the past papers that can be opened, which are those of sight singing', async () => {
  expect(await ask('GetKnowledgePointNameID', { name: '历年真题' })).toEqual([])
  expect(await ask('GetKnowledgePointNameID', { name: '历年真题', sectionID: '1' })).not.toEqual([])
})

it("begins today's mistakes anew at the back end's midnight", async () => {
  await upload(entries(await draw(2), '0'))
  // 25 hours cross a midnight at whatever hour the test runs, so both mistakes stay in the book
  // but are no longer today's.
  await server.advance(25 * 60 * 60_000)
  expect(await ask('GetAmountErrorInfo')).toMatchObject({ todayErrTotalRecords: 0, allErrTotalRecords: 2 })
})
