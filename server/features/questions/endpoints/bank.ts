/*
 * Serves the exam categories and the questions of the general and school banks. A request with an
 * ID gets that one question, if the user may read it; otherwise a random selection is drawn from
 * the plate. Sight-singing takes its own path, because its exercises are paged rather than drawn.
 */
import { bank } from '@contract/questions/bank'
import { implement, ok, pageOf, type Call } from '../../../kernel/endpoint'
import { shuffled } from '../../../kernel/random'
import { mayUseSchoolBank, readableQuestion } from '../access'
import { answeredIds } from '../answers'
import { questionsOf, questionType, type BankName, type BankQuestion } from '../bank'
import { categories } from '../content/plates'
import { exerciseRecord, wantedExercises } from '../exercises'
import { recordFor } from '../records'

type SchoolListCall = Call<(typeof bank)['POST /schoolQuestionController/schoolListQuestionBank']>
type Selection = Omit<SchoolListCall['fields'], 'SchoolID' | 'SchoolRelease'>

const SIGHT_SINGING_TYPE = '5'

/** Random questions of a plate: those never answered come first. */
function draw(userCode: string, name: BankName, { BigCategoryID, SectionID, QuestionTypeID, RandomNum }: Selection) {
  const plate = { bigCategoryID: BigCategoryID, sectionID: SectionID }
  const answered = answeredIds(userCode, plate)
  // The sort is stable, so each group keeps its shuffled order. With four unanswered questions and
  // ten wanted, those four come first and six answered ones follow. The type filter has to run
  // before the cut, or the selection could come out short.
  return shuffled(questionsOf(name, plate))
    .filter((question) => !QuestionTypeID || String(questionType(question)) === QuestionTypeID)
    .sort((a, b) => Number(answered.has(a.id)) - Number(answered.has(b.id)))
    .slice(0, RandomNum ?? 10)
}

/** Either endpoint finds a question of either bank, since the collection mixes them. */
const byId = (userCode: string, id: string) => [readableQuestion(userCode, id) ?? []].flat()

/**
 * The total counts the questions in this reply, not those in the bank.
 */
const listOf = (userCode: string, questions: BankQuestion[]) => ({
  list: questions.map((question) => recordFor(userCode, question)),
  totalRows: questions.length,
})

export default implement(bank, {
  'POST /questionBankController/GetArtQuestionSystemInfo': () =>
    ok(categories.map(({ id, name, code }) => ({ bigCategory: name, bigCategoryID: id, bigCategoryIDVlue: code }))),

  'POST /questionBankController/GetArtQuestionSystem': ({ fields }) => {
    // An unknown category yields an empty list, not an error.
    const category = categories.find(({ id }) => id === fields.big_category_id)
    return ok((category?.sections ?? []).map(({ id, name }) => ({ id: Number(id), secondCategory: name })))
  },

  'POST /questionBankController/ListQuestionBank': ({ fields, user: { userCode } }) => {
    if (fields.QuestionTypeID === SIGHT_SINGING_TYPE) {
      const list = wantedExercises(fields.KnowledgePointID, fields['KnowledgePointName[0]'])
      // Here the total covers all matching exercises, while the list holds only the wanted page.
      return ok({ list: pageOf(list, fields.page, fields.size).map(exerciseRecord), totalRows: list.length })
    }
    return ok(listOf(userCode, fields.ID ? byId(userCode, fields.ID) : draw(userCode, 'general', fields)))
  },

  'POST /schoolQuestionController/schoolListQuestionBank': ({ fields, user: { userCode } }) => {
    if (fields.ID) return ok(listOf(userCode, byId(userCode, fields.ID)))
    // Without access to the school's bank the reply is an empty list, not a refusal.
    return ok(listOf(userCode, mayUseSchoolBank(userCode, fields.SchoolID) ? draw(userCode, 'school', fields) : []))
  },
})
