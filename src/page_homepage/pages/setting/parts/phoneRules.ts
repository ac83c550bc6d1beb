import { dayjs } from '@/utils/timeUtils'

/** A number may be changed once in 30 days; an unparsable time imposes no limit. */
export const wasChangedRecently = (time?: string) => Boolean(time) && dayjs().diff(time, 'day') < 30
