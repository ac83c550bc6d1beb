/*
 * Turns an activity record into a list row by adding a short start time, which falls back to the
 * raw text when timeText gives nothing.
 */
import { normalizeActivityData } from '@/common/activities/normalize'
import { timeText } from '@/utils/timeUtils'
import type { ActivityRecord } from '@contract/activities'

const formatTimeDisplay = (text: string) => timeText(text, 'MM-DD HH:mm') || text

export const formatActivityItem = (record: ActivityRecord) => ({
  ...normalizeActivityData(record),
  formattedStartTime: formatTimeDisplay(record.startTimeString),
})

export type ListItem = ReturnType<typeof formatActivityItem>
