/*
 * Supplies the texts and practice modes for choosing between looking through a list's questions
 * and answering them again. Each option carries its `mode`, the key with which `startPractice`
 * finds the page and list to open.
 */
import type { PracticeMode } from './startPractice'

interface PracticeOption {
  name: string
  description: string
  /**
   * Typed as a key of the practice modes, so renaming a mode there makes a stale option fail to
   * compile.
   */
  mode: PracticeMode
}

interface ReviewOrRedoOptions {
  review: PracticeOption
  redo: PracticeOption
  /** The toast shown when there are no questions. */
  emptyText: string
}

/**
 * Both answered lists share these texts and differ only in their modes. The parameters have the
 * same type, so swapping them would not be a type error.
 */
const answered = (review: PracticeMode, redo: PracticeMode): ReviewOrRedoOptions => ({
  review: { name: '答题记录', description: '查看已做题记录', mode: review },
  redo: { name: '重新答题', description: '立即进入重新答题', mode: redo },
  emptyText: '您没有已做题',
})

/** The "review" and "answer again" options for each list of questions. */
export const reviewOrRedoOptions = {
  answered: answered('answeredReview', 'answeredAgain'),
  schoolAnswered: answered('schoolAnsweredReview', 'schoolAnsweredAgain'),
  collected: {
    review: { name: '收藏记录', description: '我要看记录', mode: 'collectedReview' },
    redo: { name: '收藏答题', description: '立即进入收藏夹重新答题！', mode: 'collectedAgain' },
    emptyText: '没有查找到题目',
  },
  mistakes: {
    review: { name: '答题记录', description: '我要看记录', mode: 'mistakesReview' },
    redo: { name: '重新答题', description: '立即进入错题复习！', mode: 'mistakesAgain' },
    emptyText: '没有查找到题目',
  },
} satisfies Record<string, ReviewOrRedoOptions>
