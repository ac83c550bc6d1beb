/*
 * Keeps a judge's scores and comment as editable text beside a record of what the back end has
 * stored, and sends only what differs. The stored marks fill the fields first, then a kept draft
 * overrides them. submitScore checks the fields and runs send, which stores the comment and all
 * marks but one together and that last mark afterwards. Parts that were stored before a refusal
 * are remembered, so another press sends just the rest.
 */
import { reactive, ref } from 'vue'
import { isStudentRoom, marksOfJudge, STANDARD_MODE } from '@/common/exams/examRoom'
import { addExamPerson, saveEvaluation, saveMark } from '@/interface/exams'
import { useAction } from '@/mixins/action'
import { useFormDraft } from '@/mixins/formDraft'
import { useUnsavedInput } from '@/mixins/unsavedInput'
import { showToast } from '@/shell/feedback'
import type { Reply, ResponseEnvelope } from '@/utils/request'
import type { ExamDetail, MarkCategory } from '@contract/exams'
import { VIDEO_REPLACED } from '@contract/judgedVideo'
import { problemOf, requiredNames, type Scores } from './scoreRules'

/**
 * Stands for a failed or missing reply. It has to be an object, because undefined means that the
 * part is stored.
 */
const UNANSWERED = { code: 0, data: undefined }

/** Nothing once it is stored. */
const refusalOf = (sent: Reply<unknown>): Promise<ResponseEnvelope<unknown> | undefined> =>
  sent.then(
    (reply) => (reply?.code === 200 ? undefined : (reply ?? UNANSWERED)),
    () => UNANSWERED,
  )

/** What differs from the back end's record. */
interface ScoreDraft {
  scores: Scores
  comment?: string
  /** The video that the judge saw. */
  videoID: string
}

interface Options {
  detail: () => ExamDetail
  categories: MarkCategory[]
  judge: string
  /** The examinee has another video now, for which nothing was stored. */
  onReplaced: () => unknown
}

/** One judge's marks and comment for one examinee. What the back end has already is not sent again. */
export function useScoreForm({ detail, categories, judge, onReplaced }: Options) {
  const examinee = () => detail().artExaminationUser
  const isStandard = detail().gradePattern === STANDARD_MODE
  const formerMarks = marksOfJudge(detail(), judge)
  // Marks by category id. storeMark keeps this up to date, so it is what the fields are compared
  // with even after a submission that failed halfway.
  const storedMarks = new Map(formerMarks.map((mark) => [mark.studentMarkType, mark.studentMarkScore]))
  let storedComment = formerMarks[0]?.studentevaluate ?? ''

  const scores = reactive<Scores>(
    Object.fromEntries(categories.map(({ id, markName }) => [markName, String(storedMarks.get(id) ?? '')])),
  )
  const comment = ref(storedComment)
  const isSubmitted = ref(false)
  const { isBusy, run } = useAction()

  const hasNewComment = () => comment.value !== storedComment
  // Compared as text, so that an empty field equals a missing mark and differs from a stored 0.
  const hasNewScore = ({ id, markName }: MarkCategory) => scores[markName] !== String(storedMarks.get(id) ?? '')
  useUnsavedInput(() => !isSubmitted.value && (hasNewComment() || categories.some(hasNewScore)))

  const { draft, keep, endDraft } = useFormDraft<ScoreDraft>()
  // The draft holds only the fields that were changed; the others keep the stored marks they were
  // filled with above.
  Object.assign(scores, draft?.scores)
  comment.value = draft?.comment ?? comment.value
  // The scores from the draft are kept, but they were given for another video.
  if (draft?.videoID && draft.videoID !== examinee().videoID) showToast('考生的视频已更换，请观看新视频后再提交')
  keep(() => ({
    scores: Object.fromEntries(categories.filter(hasNewScore).map(({ markName }) => [markName, scores[markName]!])),
    comment: hasNewComment() ? comment.value : undefined,
    videoID: examinee().videoID,
  }))

  /** For the switch to another examinee, where a score of 0 doesn't count. */
  const hasUnsavedInput = () =>
    !isSubmitted.value && (hasNewComment() || requiredNames(isStandard).some((name) => Number(scores[name])))

  async function storeMark({ id, markName }: MarkCategory) {
    const score = Number(scores[markName])
    // Compared as numbers here, since a number is what gets sent: with 80 stored, a field of "80"
    // causes no request.
    if (storedMarks.get(id) === score) return undefined
    // A request without an answer may have arrived.
    storedMarks.delete(id)
    const refusal = await refusalOf(saveMark(detail().id, examinee(), id, score))
    if (!refusal) storedMarks.set(id, score)
    return refusal
  }

  async function storeComment() {
    // Read once before the request, so that text typed while it runs isn't taken for stored.
    const text = comment.value
    if (text === storedComment) return undefined
    const refusal = await refusalOf(saveEvaluation(detail().id, examinee(), text))
    if (!refusal) storedComment = text
    return refusal
  }

  async function send(): Reply<unknown> {
    // The judge has to be added before any mark is sent; a refusal here ends the submission with
    // nothing stored.
    if (isStudentRoom(detail())) {
      const reply = await addExamPerson(detail().id, judge, 'judge')
      if (reply?.code !== 200) return reply
    }
    // With the four standard categories, three go ahead and the fourth waits. A sole required
    // category is itself the last.
    const required = categories.filter(({ markName }) => requiredNames(isStandard).includes(markName))
    // The last mark closes the form for good, so it waits until all the rest is stored.
    const last = required.pop()!
    // refusalOf turns failures into values, so one failed request doesn't keep the others from
    // recording their own outcome.
    const refusals = await Promise.all([...required.map(storeMark), storeComment()])
    // The last mark is only sent if none of the others was refused.
    const refusal = refusals.find(Boolean) ?? (await storeMark(last))
    if (refusal?.code === VIDEO_REPLACED) onReplaced()
    return refusal ?? { code: 200, data: undefined }
  }

  function submitScore() {
    const problem = problemOf(scores, isStandard)
    if (problem) return showToast(problem)
    return run({
      send,
      loading: '提交中...',
      success: '提交成功',
      failure: '部分数据提交失败',
      unreachable: '提交失败',
      done() {
        isSubmitted.value = true
        endDraft()
      },
      leave: { after: 1500 },
    })
  }

  return { isStandard, scores, comment, hasUnsavedInput, isBusy, isSubmitted, submitScore }
}
