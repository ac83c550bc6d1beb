import { computed, shallowRef } from 'vue'
import { velmoraApi } from '@/interface/points'
import { useDailyAction } from '@/mixins/dailyAction'
import { useLoaded } from '@/mixins/loaded'
import { onPageShow } from '@/shell/page'
import { recordOf } from '@/utils/request'
import type { SignReward } from '@contract/points'

export type SignInOutcome = Partial<SignReward & { continuousSignDays: number }>

/** This week and today's sign-in. `refresh` reloads what else a sign-in or a new day changes. */
export function useSignIn(refresh: () => Promise<unknown>, onSigned: (outcome: SignInOutcome) => void) {
  const { today, isBusy, run } = useDailyAction(reload)
  const outcome = shallowRef<SignInOutcome>({})
  const week = useLoaded(async (date: string) => (await recordOf(velmoraApi.getWeekSignCalendar(date), 'week'))?.week)
  const signedDay = computed(() => week.data.value?.find(({ date, signed }) => signed && date === today.value))

  function reload() {
    return Promise.all([week.reload(today.value), refresh()])
  }
  onPageShow(reload)

  /** What the calendar tells after a lost answer. */
  async function findOutcome() {
    if (!signedDay.value) return undefined
    const { reward, hasLottery } = signedDay.value
    return { code: 200, data: { velMoraReward: reward, lotteryChance: Number(hasLottery) } }
  }

  const signIn = () =>
    run<SignInOutcome>({
      // A refusal or a lost reply can mean that today is signed already.
      send: (attempt) => velmoraApi.dailySign(attempt).finally(reload),
      findOutcome,
      done: (data) => onSigned((outcome.value = data ?? {})),
      success: '签到成功',
      failure: '签到失败',
      unreachable: '签到失败，请稍后再试',
    })

  return { today, week, isSigned: computed(() => !!signedDay.value), isBusy, outcome, signIn }
}
