/*
 * Loads one activity and carries out sign-up, cancellation and check-in on it. After a successful
 * request `update` changes the local copy instead of loading it again, moves `now` on and sets the
 * refresh flags. The page's state is judged by `now`, so it changes with loads and actions only.
 */
import { ref } from 'vue'
import { normalizeActivityData } from '@/common/activities/normalize'
import { setRefreshFlags } from '@/common/activities/refreshFlags'
import { getUserLocation } from '@/common/activities/userLocation'
import { cancelSignUp, checkIn, getActivity, signUp } from '@/interface/activities/activityApi'
import { useAction } from '@/mixins/action'
import { useLoaded } from '@/mixins/loaded'
import { useTimers } from '@/mixins/timers'
import { showModal, showToast } from '@/shell/feedback'
import { openPage } from '@/shell/pageStack'
import { errorText } from '@/utils/errorText'
import { hasSession } from '@/utils/session'
import { stateOf, type ActivityDetail } from './detail'

const SIGN_IN_DELAY = 1000
/**
 * Sent in place of a position that is neither available nor required.
 */
const NO_POSITION = { latitude: 0, longitude: 0 }

export function useActivityDetail(id: string) {
  /** The time of the latest load or change: nothing on the page changes by the clock alone. */
  const now = ref(0)
  const { isBusy, run } = useAction()
  const { after } = useTimers()

  // The error is shown here and thrown again, so that `useLoaded` learns of the failure as well.
  const detail = useLoaded(async () => {
    const record = await getActivity(id).catch((error) => {
      showToast(errorText(error, '获取活动详情失败'))
      throw error
    })
    now.value = Date.now()
    return record && normalizeActivityData(record)
  })

  // Needs a loaded activity. The object is replaced as a whole, and `now` moves on so that states
  // depending on the time are judged afresh.
  function update(changes: Partial<ActivityDetail>) {
    detail.data.value = { ...detail.data.value!, ...changes }
    now.value = Date.now()
    setRefreshFlags()
  }

  async function askToSignUp({ title, enrollCount }: ActivityDetail) {
    if (!(await showModal({ title: '确认报名', content: `确定要报名参加 "${title}" 吗？` }))) return
    await run({
      send: () => signUp(id),
      loading: '报名中...',
      success: '报名成功',
      failure: '报名失败，请重试',
      // Counts on from the number shown at the tap: 4 becomes 5.
      done: () => update({ registrationStatus: 'Registered', enrollCount: enrollCount + 1 }),
    })
  }

  async function askToCancel({ enrollCount }: ActivityDetail) {
    if (!(await showModal({ title: '取消报名', content: '确定要取消报名吗？' }))) return
    await run({
      send: () => cancelSignUp(id),
      loading: '取消中...',
      success: '已取消报名',
      failure: '取消报名失败，请重试',
      // Never falls below zero, even if the shown count was already 0.
      done: () => update({ registrationStatus: 'Cancelled', enrollCount: Math.max(enrollCount - 1, 0) }),
    })
  }

  // The session is checked first, so a visitor is sent to sign in whatever the state. The start is
  // judged by `now`, not by the moment of the tap.
  function handleSignup(activity: ActivityDetail) {
    const { hasSignup, isStarted } = stateOf(activity, now.value)
    if (!hasSession()) {
      showToast('请先登录')
      // The delay leaves the toast readable. The timer is cleared on unmount, so leaving early
      // doesn't open the sign-in page.
      after(SIGN_IN_DELAY, () => openPage('pages/login/login'))
    } else if (!hasSignup) void askToSignUp(activity)
    else if (isStarted) showToast('活动已开始，无法取消报名')
    else void askToCancel(activity)
  }

  const handleCheckin = ({ checkInCode, hasGeoCheckIn }: ActivityDetail) =>
    run({
      async send() {
        // A missing position stops the check-in only if the activity demands one; otherwise the
        // zero position goes along with the code.
        const position = await getUserLocation().catch((error) => (hasGeoCheckIn ? Promise.reject(error) : NO_POSITION))
        return checkIn(id, { checkInCode, ...position })
      },
      loading: '获取位置并签到...',
      success: '签到成功',
      failure: '签到失败，请重试',
      failureTime: 3000,
      // With this status `checkInCardOf` answers "done" and the sign-up button disappears.
      done: () => update({ registrationStatus: 'Attended' }),
    })

  return { detail, now, isBusy, handleSignup, handleCheckin }
}
