import { dayjs } from '@/utils/timeUtils'
import type { ExamListItem } from '@contract/exams'

interface ExamDay {
  dateLabel: string
  /** Calendar days from today. */
  diffDays: number
  exams: ExamListItem[]
}

const nearDays = ['今天', '明天', '后天']

/** Today's exams first, then upcoming ones, then those that started on an earlier day. */
export function groupByDay(exams: ExamListItem[], now = dayjs()) {
  const days = new Map<string, ExamDay>()
  for (const exam of exams) {
    const start = dayjs(exam.startTime)
    const date = start.format('M月D日')
    const diffDays = start.startOf('day').diff(now.startOf('day'), 'day')
    const day = days.get(date) ?? {
      dateLabel: `${nearDays[diffDays] ?? start.format('ddd')} ${date}`,
      diffDays,
      exams: [],
    }
    days.set(date, { ...day, exams: [...day.exams, exam] })
  }
  const order = ({ diffDays }: ExamDay) => (diffDays < 0 ? 1e6 - diffDays : diffDays)
  return [...days.values()].sort((a, b) => order(a) - order(b))
}

export function isStartingSoon({ startTime }: ExamListItem, now = dayjs()) {
  const minutes = dayjs(startTime).diff(now, 'minute', true)
  return minutes > 0 && minutes <= 30
}

/** The hours of an exam, or the last day of one that runs for days. */
export function timeSpanOf({ startTime, endTime }: ExamListItem, dash = '-') {
  const [start, end] = [dayjs(startTime), dayjs(endTime)]
  return end.diff(start, 'day') ? end.format('至M月D日') : start.format('HH:mm') + dash + end.format('HH:mm')
}
