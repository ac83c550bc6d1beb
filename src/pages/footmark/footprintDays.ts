import { dayjs } from '@/utils/timeUtils'

/** Calendar days since then; NaN for a time that can't be read. */
const daysSince = (time: string) =>
  dayjs()
    .startOf('day')
    .diff(dayjs(time || NaN).startOf('day'), 'day')

const groupOf = (time: string) => ['今天', '近期', '近期'][daysSince(time)] ?? '更早'

export const dayLabel = (time: string) => ['今天', '昨天'][daysSince(time)] ?? '更早'

export const groupDataByDate = <Item extends { updateTime: string }>(items: Item[]) =>
  ['今天', '近期', '更早']
    .map((name) => ({ name, items: items.filter(({ updateTime }) => groupOf(updateTime) === name) }))
    .filter((group) => group.items.length)
