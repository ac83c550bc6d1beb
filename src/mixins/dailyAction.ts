import { ref } from 'vue'
import { dayjs } from '@/utils/timeUtils'
import { useAction } from './action'
import { useTimers } from './timers'

const localToday = () => dayjs().format('YYYY-MM-DD')

/** `useAction` for what can be done once a day: a press never repeats one of the day before. */
export function useDailyAction(onNewDay: () => unknown) {
  const { isBusy, run: runAction, attempt } = useAction()
  const today = ref(localToday())

  function checkDate() {
    if (today.value === localToday()) return
    today.value = localToday()
    attempt.end()
    onNewDay()
  }
  useTimers().every(1000, checkDate)

  const run: typeof runAction = (action) => {
    checkDate()
    return runAction(action)
  }

  return { today, isBusy, run }
}
