import { getStorage, setStorage } from '@/shell/storage'
import { dayjs, timeText } from '@/utils/timeUtils'
import type { RoomContents, SchoolTest, SchoolTestRoom } from '@contract/school/tests'

/** A filter's number is its place. */
export const testFilters = ['全部', '待开始', '进行中', '已完成']

export const timeStatuses: Partial<Record<string, { text: string; style: string }>> = {
  0: { text: '待开始', style: 'tag_dks' },
  1: { text: '进行中', style: 'tag_jxz' },
  2: { text: '已结束', style: 'tag_ywc' },
}

/** A text that is no time stays as it is. */
export const formatMinute = (text: string, pattern = 'YYYY-MM-DD HH:mm') =>
  timeText(String(text).trim().replace(/\s+/g, ' '), pattern) || (text ?? '')

/** The end names its day only in a room that lasts a day or longer, which would else read as over by the evening. */
export function roomTimeSpan({ testStartTime, testEndTime }: Pick<SchoolTestRoom, 'testStartTime' | 'testEndTime'>) {
  const lastsDays = dayjs(testEndTime).diff(testStartTime, 'day') >= 1
  return `${formatMinute(testStartTime)} - ${formatMinute(testEndTime, lastsDays ? undefined : 'HH:mm')}`
}

/** Says what is lost with a test or a room. */
export function contentsText({ examinees, videos, scored }: RoomContents) {
  const parts = [
    [examinees, '名考生'],
    [videos, '段视频'],
    [scored, '人的成绩'],
  ] as const
  const lost = parts.filter(([count]) => count > 0).map(([count, name]) => `${count}${name}`)
  return lost.length ? `${lost.join('、')}\n会一并删除，无法恢复` : '其中还没有考生'
}

export function storeOpenedTest(test: SchoolTest) {
  setStorage('kaochangid', Number(test.ID))
  setStorage('kaochangInfo', test)
}

export function openedTest() {
  const [ID, test] = [getStorage<number>('kaochangid'), getStorage<SchoolTest>('kaochangInfo')]
  return ID && test ? { ...test, ID } : undefined
}
