import type { PracticeMode } from './startPractice'

interface Way {
  name: string
  line: string
  mode: PracticeMode
}

interface AnsweredWays {
  review: Way
  again: Way
  /** What a tap says when there are no questions. */
  emptyText: string
}

const answered = (review: PracticeMode, again: PracticeMode): AnsweredWays => ({
  review: { name: '答题记录', line: '查看已做题记录', mode: review },
  again: { name: '重新答题', line: '立即进入重新答题', mode: again },
  emptyText: '您没有已做题',
})

/** The two ways into questions that a student has met before, by where these are kept. */
export const answeredWays = {
  answered: answered('answeredReview', 'answeredAgain'),
  schoolAnswered: answered('schoolAnsweredReview', 'schoolAnsweredAgain'),
  collected: {
    review: { name: '收藏记录', line: '我要看记录', mode: 'collectedReview' },
    again: { name: '收藏答题', line: '立即进入收藏夹重新答题！', mode: 'collectedAgain' },
    emptyText: '没有查找到题目',
  },
  mistakes: {
    review: { name: '答题记录', line: '我要看记录', mode: 'mistakesReview' },
    again: { name: '重新答题', line: '立即进入错题复习！', mode: 'mistakesAgain' },
    emptyText: '没有查找到题目',
  },
} satisfies Record<string, AnsweredWays>
