/*
 * Joins questions, answers, clock, automatic advance and hand-in into one practice. A saved draft
 * feeds each of these parts at setup, and every relevant change is written back to it, so a reload
 * resumes at the same place. Taps go through the wrappers here, which store the answer first and
 * then decide whether to move on, ask or hand in.
 */
import { watch } from 'vue'
import { accessControlFn } from '@/common/account/accessControl'
import type { Answering } from '@/common/questions/answerings'
import { isSingleChoice } from '@/common/questions/answers'
import { showModal, showToast } from '@/shell/feedback'
import { useAdvance } from './useAdvance'
import { useAnswers } from './useAnswers'
import { useClock } from './useClock'
import { useHandIn } from './useHandIn'
import { usePracticeDraft } from './usePracticeDraft'
import { useQuestions } from './useQuestions'

const wholePaper = { needsAll: true, missing: '您有题目未完成', question: { title: '注意', content: '确认是否提交' } }

/** What must be answered before a practice ends, and what the student is asked. */
const endings = {
  paper: wholePaper,
  list: { needsAll: false, missing: '您还没有做题记录!', question: { content: '是否结束答题?' } },
  wholeList: { needsAll: true, missing: '您有题目未做完', question: { content: '是否结束答题?' } },
}

const advice = { title: '温馨提示', content: '为避免做题记录丢失,请先提交做题记录!' }

/** A practice from its first question until it is handed in. */
export function useAnswering(practice: Answering) {
  const { draft, save } = usePracticeDraft()
  const questions = useQuestions({ ...practice, open: () => practice.open(draft?.seed), startAt: draft?.index })
  const { source, shown, state, total, isLast, step } = questions
  const answered = useAnswers(shown, draft)
  const { answers, plays, chosen, count } = answered
  const clock = useClock(draft?.startedAt)
  const { finished, upload, uploadState, handIn, send } = useHandIn(practice, answers, draft?.upload)
  const { advance, byHand, previous } = useAdvance(isLast, step)

  // A draft with an upload belongs to a practice already handed in: its result is restored and no
  // questions are loaded.
  if (!finished.value) void questions.start()

  watch([shown, answers, plays, upload], () =>
    save({
      seed: source.value?.seed,
      index: shown.value?.index ?? 0,
      answers: answers.value,
      plays: plays.value,
      startedAt: clock.startedAt,
      upload: upload.value,
    }),
  )

  // The clock stops first, so the time handed in is also the time that stays on display.
  function end() {
    clock.stop()
    handIn(clock.seconds.value)
  }

  // With ten questions, "paper" refuses nine answers, while "list" is content with one. Called
  // without an argument, it takes the practice's own ending.
  async function finish({ needsAll, missing, question } = endings[practice.ending]) {
    if (!accessControlFn('onNext', '请先登录账号!')) return
    if (count.value < (needsAll ? total.value : 1)) showToast(missing, { icon: 'error' })
    else if (await showModal(question)) end()
  }

  function goOn() {
    if (state.value !== 'ready') return step(1)
    // Going on from the last question demands the whole paper, whatever the practice's own ending
    // is.
    if (isLast.value) return finish(wholePaper)
    // Only a multiple-choice question with fewer than two letters holds the student back; a
    // single-choice one may be skipped.
    const isOpen = !isSingleChoice(shown.value!.question) && chosen.value.length < 2
    return isOpen ? showToast('请确认答案', { icon: 'error' }) : step(1)
  }

  async function adviseHandIn() {
    if (await showModal(advice)) end()
  }

  function choose(letter: string) {
    answered.choose(letter)
    advance(isSingleChoice(shown.value!.question))
    // With `advisesAfter` at 50, the advice first appears when 51 answers are counted; without it,
    // never.
    if (count.value > (practice.advisesAfter ?? Infinity)) void adviseHandIn()
  }

  function confirm() {
    if (chosen.value.length < 2) return showToast('至少选择两项', { icon: 'error' })
    answered.keep()
    advance(true)
  }

  return {
    questions,
    answered: { ...answered, choose, confirm },
    seconds: clock.seconds,
    result: { finished, uploadState, send },
    next: () => byHand(goOn),
    previous,
    // Wrapped so that an argument from the caller, such as a click event, can't be taken for an
    // ending.
    finish: () => finish(),
  }
}
