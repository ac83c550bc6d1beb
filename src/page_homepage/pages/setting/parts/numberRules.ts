import { dayjs } from '@/utils/timeUtils'

/** A number may be changed once in 30 days; a time that cannot be read restricts nobody. */
export const wasChangedLately = (time?: string) => Boolean(time) && dayjs().diff(time, 'day') < 30
