import { computed, ref, shallowRef, watch } from 'vue'
import { velmoraApi } from '@/interface/points'
import { useAction } from '@/mixins/action'
import { useLoaded } from '@/mixins/loaded'
import { useTimers } from '@/mixins/timers'
import { onPageShow } from '@/shell/page'
import { recordOf } from '@/utils/request'
import type { SignReward } from '@contract/points'
import { localToday } from './calendar'

export type SignInOutcome = Partial<SignReward & { continuousSignDays: number }>

/** This week and today's sign-in. `refresh` reloads what else a sign-in or a new day changes. */
export function useSignIn(refresh: () => Promise<unknown>, onSigned: (outcome: SignInOutcome) => void) {
  const { isBusy, run } = useAction()
  const today = ref(localToday())
  const outcome = shallowRef<SignInOutcome>({})
  const week = useLoaded(async (date: string) => (await recordOf(velmoraApi.getWeekSignCalendar(date), 'week'))?.week)
  const isSigned = computed(() => !!week.data.value?.find(({ date }) => date === today.value)?.signed)

  const reload = () => Promise.all([week.reload(localToday()), refresh()])
  onPageShow(reload)
  useTimers().every(1000, () => (today.value = localToday()))
  watch(today, reload)

  const signIn = () =>
    run({
      // A refusal or a lost reply can mean that today is signed already.
      send: (attempt) => velmoraApi.dailySign(attempt).finally(reload),
      done: (data) => onSigned((outcome.value = data ?? {})),
      success: '签到成功',
      failure: '签到失败',
      unreachable: '签到失败，请稍后再试',
    })

  return { today, week, isSigned, isBusy, outcome, signIn }
}
