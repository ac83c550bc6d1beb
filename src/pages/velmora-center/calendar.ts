import { dayjs } from '@/utils/timeUtils'
import type { SignDay } from '@contract/points'

export const weekdays = ['日', '一', '二', '三', '四', '五', '六']

/** Rows from Sunday to Saturday; the days of the neighbouring months are empty cells. */
export function generateMonthCalendarMatrix(year: number, month: number, entries: SignDay[]) {
  const first = dayjs(new Date(year, month - 1))
  const dayAt = (index: number): SignDay | undefined => {
    if (index < 0 || index >= first.daysInMonth()) return undefined
    const date = first.add(index, 'day').format('YYYY-MM-DD')
    return entries.find((entry) => entry.date === date) ?? { date, signed: false, hasLottery: false, reward: 0 }
  }
  return Array.from({ length: Math.ceil((first.day() + first.daysInMonth()) / 7) }, (_, row) =>
    weekdays.map((_name, column) => dayAt(row * 7 + column - first.day())),
  )
}

type RewardType = 'points' | 'exp' | 'lottery_chance'

const rewardTexts = { points: 'Velmora', exp: '经验值', lottery_chance: '抽奖次数' }

/** One line for each kind of reward that was earned. */
export const rewardLines = (rewards: Partial<Record<RewardType, number>>) =>
  (Object.entries(rewards) as [RewardType, number][])
    .filter(([, value]) => value > 0)
    .map(([type, value]) => ({ type, value, text: rewardTexts[type] }))
