import { dayjs } from '@/utils/timeUtils'

/** The number is what follows the last "_". */
export const getQuestionNumber = (questionID: string | number = '') => String(questionID).split('_').at(-1)!

export const getDifficultyText = (difficulty: number) =>
  [1, 2, 3, 4, 5].includes(difficulty) ? `${difficulty}星` : '未知'

/** Relative days for the first week, then the date. */
export function getAgeText(creatTime = '') {
  const [date = ''] = creatTime.split(' ')
  const created = dayjs(creatTime)
  if (!creatTime || !created.isValid()) return date
  const days = dayjs().startOf('day').diff(created.startOf('day'), 'day')
  if (days <= 0) return '今天'
  return days <= 7 ? `${days}天前` : date
}
