/*
 * Builds the display texts of an exercise: title, description, difficulty, play count, knowledge
 * label and age. The functions are independent and keep no state, but the age depends on the
 * current time.
 */
import { safeDecode } from '@/common/questions/questionText'
import { dayjs } from '@/utils/timeUtils'
import type { SightSingingQuestion } from '@contract/questions/records'
import { ALL, SUBJECT, type PracticeType } from './knowledgePoints'

/**
 * Other difficulties fall back to '入门'.
 */
const difficultyMap: Record<number, string> = { 2: '中级', 3: '高级' }

export function exerciseTexts({ contentSummaryVlue, memo, difficulty, playCount }: SightSingingQuestion) {
  const summary = safeDecode(contentSummaryVlue ?? '')
  return {
    title: summary || memo || '未命名练习',
    description: memo || summary,
    difficulty: difficultyMap[difficulty] ?? '入门',
    playCount: `${Math.trunc(Number(playCount)) || 0}次练习`,
  }
}

/** Two levels of a knowledge name: category and finest level, or within a category the two finest. */
export function formatKnowledgePoint(name: string, type: PracticeType, category: string) {
  const levels = name
    .replace(`${SUBJECT}-`, '')
    .replace(new RegExp(`^${type}-`), '')
    .split('-')
  // A lone level is shown as it is; if stripping the prefixes leaves nothing, the full name is
  // used.
  if (levels.length < 2) return levels[0] || name
  return [levels.at(category === ALL ? 0 : -2), levels.at(-1)].join(' · ')
}

export function formatAge(creatTime: string) {
  const created = dayjs(creatTime)
  if (!creatTime || !created.isValid()) return ''
  // Whole 24-hour spans: 30 hours give 1 and so '昨天'. Six is the last count shown in days.
  const days = dayjs().diff(created, 'day')
  if (days < 0 || days > 6) return created.toDate().toLocaleDateString()
  return ['今天', '昨天'][days] ?? `${days}天前`
}
