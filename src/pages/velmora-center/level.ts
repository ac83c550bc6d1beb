/*
 * Turns a level's requirements into three conditions to display, each with the percentage reached
 * and the amount still missing.
 */
import { numberOf } from '@/utils/format'
import type { UserLevel } from '@contract/profile/level'

export function conditionsOf(level: UserLevel) {
  const { requiredDoTitleNum, requiredActiveValue, requiredViewTime, progress } = level.levelRequirements
  // Rounding down keeps 99.9 from looking complete, and anything above 100 is capped. With 50
  // required and 60 done, the missing -10 becomes 0; so does the NaN that an absent number would
  // produce.
  const measure = (percent: number | undefined, missing: number) => ({
    percent: Math.min(Math.floor(numberOf(percent)), 100),
    remaining: Math.max(missing || 0, 0),
  })
  return [
    {
      name: '做题量',
      icon: 'i-tabler-pencil',
      tint: 'text-exam',
      unit: '题',
      ...measure(progress?.doTitleProgress, requiredDoTitleNum - level.doTitlenum),
    },
    {
      name: '登陆天数',
      note: `已登录${level.loginDays ?? 0}天`,
      icon: 'i-tabler-calendar-check',
      tint: 'text-accent',
      unit: '活跃值',
      ...measure(progress?.activeValueProgress, requiredActiveValue - level.activeValue),
    },
    {
      name: '视频观看时间',
      icon: 'i-tabler-player-play',
      tint: 'text-violet',
      unit: '分钟',
      ...measure(progress?.viewTimeProgress, requiredViewTime - level.videoWatchMinutes),
    },
  ]
}

/** Where a bar's label stands, in per cent: near the ends it sticks to them. */
export const labelPosition = (percent: number) => (percent <= 10 ? 1 : percent >= 90 ? 98 : percent)
