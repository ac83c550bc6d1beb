import { timeText } from '@/utils/timeUtils'
import type { ActivityRecord } from '@contract/activities'

/** The list's own numbering. */
const statusByCode = ['enrolling', 'upcoming', 'ongoing', 'finished', 'canceled']
/** Only a publisher sees the last two. */
const statusWords = [...statusByCode, 'pending', 'rejected']

function normalizeActivityStatus(status: ActivityRecord['status']) {
  const word = String(status ?? '')
    .toLowerCase()
    .replace('cancelled', 'canceled')
  if (!word) return 'ongoing'
  return statusWords.includes(word) ? word : (statusByCode[Number(word)] ?? 'enrolling')
}

function formatTimeDisplay(text: string) {
  return timeText(text, 'MM-DD HH:mm') || text
}

export function formatActivityItem(record: ActivityRecord) {
  const enrollCount = record.enrollCount || 0
  const maxEnrollment = record.maxEnrollment || 100
  return {
    id: record.id,
    title: record.title || '未命名活动',
    description: record.summary || record.description || '',
    coverImg: record.coverImg,
    location: record.location || '未知地点',
    status: normalizeActivityStatus(record.status),
    formattedStartTime: formatTimeDisplay(record.startTimeString ?? ''),
    enrollCount,
    maxEnrollment,
    organizer: record.organizer ?? '',
    enrollmentProgress: Math.min((enrollCount / maxEnrollment) * 100, 100),
  }
}

export type ListItem = ReturnType<typeof formatActivityItem>
