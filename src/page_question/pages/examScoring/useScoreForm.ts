import { computed, reactive, ref } from 'vue'
import { isStored } from '@/common/exams/examPeople'
import { isStudentRoom, marksOfJudge, STANDARD_MODE } from '@/common/exams/examRoom'
import { addExamPerson, saveEvaluation, saveMark } from '@/interface/exams'
import { useAction } from '@/mixins/action'
import { useUnsavedInput } from '@/mixins/unsavedInput'
import { showToast } from '@/shell/feedback'
import type { Reply } from '@/utils/request'
import type { ExamDetail, MarkCategory } from '@contract/exams'
import { problemOf, requiredNames, type Scores } from './scoreRules'

/** One judge's marks and comment for one examinee. What the back end has already is not sent again. */
export function useScoreForm(detail: ExamDetail, categories: MarkCategory[], judge: string) {
  const { id: examId, artExaminationUser: examinee } = detail
  const isStandard = detail.gradePattern === STANDARD_MODE
  const formerMarks = marksOfJudge(detail, judge)
  const storedMarks = new Map(formerMarks.map((mark) => [mark.studentMarkType, mark.studentMarkScore]))
  let storedComment = formerMarks[0]?.studentevaluate ?? ''

  const scores = reactive<Scores>(
    Object.fromEntries(categories.map(({ id, markName }) => [markName, String(storedMarks.get(id) ?? '')])),
  )
  const comment = ref(storedComment)
  const isSubmitted = ref(false)
  const { isBusy, run } = useAction()

  const hasUnsavedScores = computed(
    () => !isSubmitted.value && requiredNames(isStandard).some((name) => Number(scores[name])),
  )

  useUnsavedInput(
    () =>
      !isSubmitted.value &&
      (comment.value !== storedComment ||
        categories.some(({ id, markName }) => scores[markName] !== String(storedMarks.get(id) ?? ''))),
  )

  async function storeMark({ id, markName }: MarkCategory) {
    const score = Number(scores[markName])
    if (storedMarks.get(id) === score) return true
    // A request without an answer may have arrived.
    storedMarks.delete(id)
    if (await isStored(saveMark(examId, examinee, id, score))) storedMarks.set(id, score)
    return storedMarks.has(id)
  }

  async function storeComment() {
    const text = comment.value
    if (text !== storedComment && (await isStored(saveEvaluation(examId, examinee, text)))) storedComment = text
    return text === storedComment
  }

  async function send(): Reply<unknown> {
    if (isStudentRoom(detail)) {
      const reply = await addExamPerson(examId, judge, 'judge')
      if (reply?.code !== 200) return reply
    }
    const required = categories.filter(({ markName }) => requiredNames(isStandard).includes(markName))
    const results = await Promise.all([...required.map(storeMark), storeComment()])
    if (results.includes(false)) throw new Error('部分数据提交失败')
    return { code: 200, data: undefined }
  }

  function submitScore() {
    const problem = problemOf(scores, isStandard)
    if (problem) return showToast(problem)
    return run({
      send,
      loading: '提交中...',
      success: '提交成功',
      failure: '提交失败',
      done: () => (isSubmitted.value = true),
      leave: { after: 1500 },
    })
  }

  return { isStandard, scores, comment, hasUnsavedScores, isBusy, isSubmitted, submitScore }
}
