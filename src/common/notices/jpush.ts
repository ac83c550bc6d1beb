import { platform } from '@/shell/device'
import { showToast } from '@/shell/feedback'
import { native, type PushPlugin } from '@/shell/native'
import { switchTab } from '@/shell/pageStack'
import { currentUser, hasSession } from '@/utils/session'
import { wait } from '@/utils/wait'

/** Push is optional: does nothing without the plug-in, and only logs errors. */
function withPush(failure: string, run: (push: PushPlugin) => void) {
  try {
    if (native.push) run(native.push)
  } catch (error) {
    console.error(failure, error)
  }
}

export const setBadge = (count: number) =>
  withPush('设置应用角标数失败:', (push) => {
    const badge = Math.max(0, Math.trunc(count) || 0)
    push.setBadge(badge)
    native.setIconBadge(badge)
  })

export const clearBadge = () => setBadge(0)

/** The service binds this phone to an alias, the user's code. */
let wantedAlias: string | undefined
let boundAlias: string | undefined
let latestBindId = 0

/** The service needs a moment between the removal of an alias and the next one. */
const REMOVAL_TIME = 200
let removal: Promise<unknown> = Promise.resolve()

function removeAlias() {
  boundAlias = undefined
  withPush('清除极光推送别名失败:', (push) => push.deleteAlias({ sequence: 1 }))
  clearBadge()
  removal = wait(REMOVAL_TIME)
}

const isRegistered = () =>
  new Promise<boolean>((resolve) => {
    withPush('获取注册ID失败:', (push) => push.getRegistrationID(({ registerID }) => resolve(Boolean(registerID))))
  })

/** Binds the signed-in user's alias. The service never acknowledges it, so this is repeated on every connect. */
async function bindAlias() {
  const bindId = (latestBindId += 1)
  const alias = wantedAlias
  if (!alias || (boundAlias && boundAlias !== alias)) removeAlias()
  if (!alias) return
  await removal
  if (!(await isRegistered()) || bindId !== latestBindId) return
  boundAlias = alias
  withPush('设置极光推送别名失败:', (push) => push.setAlias({ alias, sequence: 1 }))
}

/** Receives push notifications for this user only; without a user code, for nobody. */
export function setUserAlias(userCode?: string) {
  if (userCode === wantedAlias) return
  wantedAlias = userCode
  void bindAlias()
}

function openMessages(event: { notificationEventType: string }) {
  if (event.notificationEventType !== 'notificationOpened' || !hasSession()) return
  void switchTab('pages/message/message')
  setTimeout(clearBadge, 500)
}

/** Call once per app start. */
export function initJPush() {
  wantedAlias = hasSession() ? currentUser()?.userCode : undefined
  withPush('极光推送初始化失败:', (push) => {
    push.initJPushService()
    push.setLoggerEnable(false)
    push.addNotificationListener(openMessages)
    push.addConnectEventListener((connected) => connected && void bindAlias())
  })
  void bindAlias()
}

function openSystemSetting(push: PushPlugin) {
  push.openSettingsForNotification(({ code }) => {
    if (code !== 0) showToast('打开设置失败')
  })
}

/** Toggles push on Android; opens the system settings elsewhere. */
export function togglePushNotification(isOn = true) {
  const { push } = native
  if (!push) return
  try {
    if (platform !== 'android') return openSystemSetting(push)
    if (isOn) push.resumePush()
    else push.stopPush()
    showToast(isOn ? '已开启推送' : '已关闭推送')
  } catch (error) {
    console.error('切换推送状态失败:', error)
    showToast('操作失败')
  }
}
