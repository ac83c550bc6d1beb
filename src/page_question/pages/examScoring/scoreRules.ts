import { findEntry, isStudentRoom } from '@/common/exams/examRoom'
import type { ExamDetail, MarkCategory } from '@contract/exams'

export const TOTAL_CATEGORY: MarkCategory = { id: 1, markName: '综合得分', children: [] }

const STANDARD_NAMES = ['能力得分', '技术得分', '情绪得分', '作品得分']

/** What the judge has typed, by category name. */
export type Scores = Record<string, string>

/** The categories that are averaged and sent. */
export const requiredNames = (isStandard: boolean) => (isStandard ? STANDARD_NAMES : [TOTAL_CATEGORY.markName])

const isInRange = (text: string) => Number(text) >= 0 && Number(text) <= 100

/** What a score field holds after an entry, and what to tell the judge. */
export function checkEntry(typed: string): { text: string; problem?: string } {
  const text = typed.trim()
  if (!text) return { text }
  if (!/^-?\d+(\.\d*)?$/.test(text)) return { text: '', problem: '请输入有效的数字' }
  if (!isInRange(text)) return { text, problem: '请输入0-100之间的分数' }
  return { text: text.endsWith('.') ? text : String(Math.round(Number(text))) }
}

/** The rounded average of the categories that are filled in. */
export function totalOf(scores: Scores) {
  const filled = STANDARD_NAMES.flatMap((name) => (scores[name] ? Number(scores[name]) : []))
  return filled.length ? Math.round(filled.reduce((sum, score) => sum + score) / filled.length) : undefined
}

export function problemOf(scores: Scores, isStandard: boolean) {
  if (requiredNames(isStandard).some((name) => !scores[name]))
    return isStandard ? '请完整填写所有评分项' : '请填写综合得分'
  if (Object.values(scores).every(isInRange)) return undefined
  return isStandard ? '请确保所有分数在0-100之间' : '请确保分数在0-100之间'
}

/** Why the user can't score at all. In a student's room a teacher becomes a judge by scoring. */
export function obstacleOf(detail: ExamDetail, userCode: string) {
  if (detail.artExaminationUser.fileState !== 1) return '等待考生上传视频'
  const mayJudge = isStudentRoom(detail) || findEntry(detail.artExaminationUserTeacherLists, userCode)
  return mayJudge ? undefined : '您不是本场考试的评委'
}
