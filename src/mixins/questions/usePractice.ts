/*
 * Runs one practice by joining question navigation, answers, a clock, automatic advance and
 * submission. A kept draft gives navigation, answers, clock and submission their starting point,
 * and a watcher writes the draft back as they change. Choosing or confirming records an answer and
 * then calls for the advance, while finishing passes a check and a dialog before the clock stops
 * and the result is submitted. Answers must be set up before submission, which reads them at once
 * when the draft holds an upload.
 */
import { watch } from 'vue'
import { accessControlFn } from '@/common/account/accessControl'
import { isSingleChoice } from '@/common/questions/answerGrading'
import type { PracticeConfig } from '@/common/questions/practiceConfig'
import type { SourceSnapshot } from '@/common/questions/questionSource'
import { showModal, showToast } from '@/shell/feedback'
import { usePageDraft } from '../pageDraft'
import { useAnswers, type SavedAnswers } from './useAnswers'
import { useAutoAdvance } from './useAutoAdvance'
import { useElapsedSeconds } from './useElapsedSeconds'
import { usePracticeSubmit } from './usePracticeSubmit'
import { useQuestionNavigation } from './useQuestionNavigation'

/** A practice in progress. */
interface PracticeDraft extends SavedAnswers {
  snapshot?: SourceSnapshot
  index: number
  /** The start time, in milliseconds. */
  startedAt: number
  /** The id of its queued upload and the time it took, once submitted. */
  upload?: number
  seconds?: number
}

const wholePaper = {
  needsAll: true,
  incompleteText: '您有题目未完成',
  dialog: { title: '注意', content: '确认是否提交' },
}

/** For each submit rule: what must be answered, the error toast and the confirmation dialog. */
const submitRules = {
  paper: wholePaper,
  list: { needsAll: false, incompleteText: '您还没有做题记录!', dialog: { content: '是否结束答题?' } },
  wholeList: { needsAll: true, incompleteText: '您有题目未做完', dialog: { content: '是否结束答题?' } },
}

const submitPrompt = { title: '温馨提示', content: '为避免做题记录丢失,请先提交做题记录!' }

/** Runs a practice from its first question to submission. */
export function usePractice(practice: PracticeConfig) {
  const { draft, save } = usePageDraft<PracticeDraft>()
  const questions = useQuestionNavigation({
    ...practice,
    open: () => practice.open(draft?.snapshot),
    startAt: draft?.index,
  })
  const { source, shown, state, total, isLast, step } = questions
  const answered = useAnswers(shown, draft)
  const { answers, plays, chosen, count } = answered
  const clock = useElapsedSeconds(draft?.startedAt)
  const { finished, upload, uploadState, submit, send } = usePracticeSubmit(practice, answers, draft)
  const { advance, manualNext, previous } = useAutoAdvance(isLast, step)

  // A draft with an upload comes back as finished, so its questions are not opened again.
  if (!finished.value) void questions.start()

  watch(state, () => state.value === 'empty' && clock.stop())
  // The finished result is not watched, yet its seconds are saved: submit sets it before the
  // upload id, and the change of that id triggers the write.
  watch([shown, answers, plays, upload], () =>
    save({
      snapshot: source.value?.snapshot,
      index: shown.value?.index ?? 0,
      answers: answers.value,
      plays: plays.value,
      startedAt: clock.startedAt,
      upload: upload.value,
      seconds: finished.value?.seconds,
    }),
  )

  function end() {
    clock.stop()
    submit(clock.seconds.value)
  }

  // Without an argument the practice's own rule applies. With 9 of 10 questions answered, paper
  // shows the toast, while list needs one answer and goes on to the dialog.
  async function finish({ needsAll, incompleteText, dialog } = submitRules[practice.submitRule]) {
    if (!accessControlFn('onNext', '请先登录账号!')) return
    if (count.value < (needsAll ? total.value : 1)) showToast(incompleteText, { icon: 'error' })
    else if (await showModal(dialog)) end()
  }

  function goNext() {
    // While the next question is loading or has failed, the former one is still shown, and its
    // answer must not hold back the step.
    if (state.value !== 'ready') return step(1)
    if (isLast.value) return finish(wholePaper)
    const isUnconfirmed = !isSingleChoice(shown.value!.question) && chosen.value.length < 2
    return isUnconfirmed ? showToast('请确认答案', { icon: 'error' }) : step(1)
  }

  async function promptSubmit() {
    if (await showModal(submitPrompt)) end()
  }

  function choose(letter: string) {
    answered.choose(letter)
    advance(isSingleChoice(shown.value!.question))
    // With promptSubmitAfter at 50, a count of 51 opens the prompt. Without a value the bound is
    // Infinity, so none appears.
    if (count.value > (practice.promptSubmitAfter ?? Infinity)) void promptSubmit()
  }

  function confirm() {
    if (chosen.value.length < 2) return showToast('至少选择两项', { icon: 'error' })
    answered.save()
    advance(true)
  }

  return {
    questions,
    answered: { ...answered, choose, confirm },
    seconds: clock.seconds,
    result: { finished, uploadState, send },
    next: () => manualNext(goNext),
    previous,
    // The wrapper drops whatever the caller passes, such as a click event, which would otherwise
    // take the place of the default rule.
    finish: () => finish(),
  }
}
