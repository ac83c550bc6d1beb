/*
 * Carries out device capabilities by browser means: in-app dialogs, download links and requests to
 * the back end. Where an outcome can be stubbed, `stubOr` looks in `testControls.answers` first
 * and runs the real prompt or default only if there is no entry. Sign-in and payment take the
 * user's choice before `askStandIn` sends a request, so a refusal costs no request. Push
 * listeners, the call log and granted permissions live in module state and start empty on every
 * page load.
 */
import type { FieldsOf, PathOf, ReplyOf } from '@contract/api'
import { apiBase, appVersion, platform } from './device'
import { showActionSheet, showModal } from './feedback'
import { bringToForeground } from './launch'
import { localFile } from './localFiles'
import { requestMicrophone } from './microphone'
import { request } from './network'
import type { ShareOutcome, WeChatShare } from './wechatShare'

export type PermissionType = 'camera' | 'photoLibrary' | 'record' | 'location'

export interface PushPlugin {
  initJPushService: () => void
  setLoggerEnable: (enabled: boolean) => void
  setAlias: (record: { alias: string; sequence: number }) => void
  deleteAlias: (record: { sequence: number }) => void
  setBadge: (count: number) => void
  addNotificationListener: (listener: (event: { notificationEventType: string }) => void) => void
  addConnectEventListener: (listener: (connected: boolean) => void) => void
  getRegistrationID: (answer: (record: { registerID?: string }) => void) => void
  stopPush: () => void
  resumePush: () => void
  openSettingsForNotification: (answer: (record: { code: number }) => void) => void
}

/** Native device capabilities. */
interface NativeApi {
  push: PushPlugin | undefined
  setIconBadge: (count: number) => void
  isAppInstalled: (packageName: string, scheme: string) => boolean
  hasFileModule: () => boolean
  signInProviders: () => string[]
  /** WeChat's authorisation; returns the code, rejects when the user refuses. */
  wechatAuthorise: () => Promise<string>
  /** Asks WeChat to share the user's phone number; resolves to a code for it. */
  wechatPhoneCode: () => Promise<string>
  wechatShare: (share: WeChatShare) => Promise<ShareOutcome>
  /** Lets the user pay an order that the back end has issued; rejects when they don't. */
  requestPayment: (orderId: string, yuan: number) => Promise<void>
  hasPermission: (permission: PermissionType) => Promise<boolean>
  /** Shows the system prompt, if the system still allows one. */
  requestPermission: (permission: PermissionType) => Promise<boolean>
  openAppSettings: () => void
  saveToAlbum: (path: string, name: string) => Promise<void>
  openDocument: (path: string, name: string) => Promise<void>
}

export interface TestControls {
  /** Stubbed results by prompt name; a stubbed prompt is not shown. */
  answers: Record<string, unknown>
  /** Log of native calls, newest last. */
  calls: { name: string; value: unknown }[]
  notify: (event: { notificationEventType: string }) => void
  connect: (connected: boolean) => void
  open: (launchText: string) => void
}

/**
 * `record` has no entry because `promptFor` returns for it before this table is read.
 */
const permissionNames = {
  camera: '相机',
  photoLibrary: '相册',
  location: '位置',
}

/**
 * Filled through `push` and emptied by nothing here, so a listener registered twice is called
 * twice per event.
 */
const notificationListeners: ((event: { notificationEventType: string }) => void)[] = []
const connectListeners: ((connected: boolean) => void)[] = []

/** Exposed to tests as `window.tolvarNative`. */
const testControls: TestControls = {
  answers: {},
  calls: [],
  // Listeners run synchronously in the order they were added; one that throws keeps the later ones
  // from being called.
  notify: (event) => notificationListeners.forEach((listener) => listener(event)),
  connect: (connected) => connectListeners.forEach((listener) => listener(connected)),
  open: bringToForeground,
}
// The window gets the same object that this module reads, so a stub set from a test applies from
// the next call on.
Object.assign(window, { tolvarNative: testControls })

const log = (name: string, value?: unknown) => {
  testControls.calls.push({ name, value })
  // Caps the log at 200 entries: the 201st call pushes out the oldest, so an index into `calls`
  // isn't stable over a long run.
  if (testControls.calls.length > 200) testControls.calls.shift()
}
/**
 * Tests for the key rather than the value, so a stubbed `false` or `undefined` still counts as an
 * answer. `fallback` is a function so that a stubbed prompt is never opened.
 */
const stubOr = <T>(prompt: string, fallback: () => T) =>
  prompt in testControls.answers ? (testControls.answers[prompt] as T) : fallback()

const push: PushPlugin = {
  initJPushService: () => log('initJPushService'),
  setLoggerEnable: (enabled) => log('setLoggerEnable', enabled),
  setAlias: (record) => log('setAlias', record),
  deleteAlias: (record) => log('deleteAlias', record),
  setBadge: (count) => log('setBadge', count),
  addNotificationListener: (listener) => notificationListeners.push(listener),
  addConnectEventListener: (listener) => connectListeners.push(listener),
  // Answers synchronously, before `getRegistrationID` returns. Without a stub the ID joins
  // platform and version code, so it is the same for everyone on that combination.
  getRegistrationID: (answer) => answer({ registerID: stubOr('registerID', () => `${platform}-${appVersion.code}`) }),
  stopPush: () => log('stopPush'),
  resumePush: () => log('resumePush'),
  openSettingsForNotification: (answer) => {
    // The dialog isn't awaited: `answer` gets its code, 0 by default, while the dialog may still
    // be open. `native` is declared further down, which works because it is read only when this is
    // called.
    native.openAppSettings()
    answer({ code: stubOr('notificationSettings', () => 0) })
  },
}

/**
 * Holds grants only. A refusal leaves no trace, so the next request prompts again.
 */
const granted = new Set<PermissionType>()

/** The browser has a prompt of its own for the microphone. A missing device is no refusal: its user reports that. */
function promptFor(permission: PermissionType) {
  if (permission === 'record') {
    return requestMicrophone().then(
      () => true,
      (error: Error) => error.name !== 'NotAllowedError',
    )
  }
  const content = `允许“Tolvar艺术”使用您的${permissionNames[permission]}吗？`
  return showModal({ content, confirmText: '允许', cancelText: '拒绝' })
}

async function saveFile(path: string, name: string) {
  const link = document.createElement('a')
  // A `blob:` path can be linked directly; any other path is first resolved to its file and given
  // an object URL. The link's `download` name then makes the browser save it under `name`.
  link.href = path.startsWith('blob:') ? path : URL.createObjectURL(await localFile(path))
  link.download = name
  link.click()
}

/** The back end stands in for WeChat and the payment providers, who know nothing of the app's session. */
async function askStandIn<Path extends Extract<PathOf<'POST'>, `/standIn/${string}`>>(
  path: Path,
  fields: FieldsOf<`POST ${Path}`>,
) {
  const { data } = await request({ url: `${apiBase}${path}`, method: 'POST', data: fields })
  const reply = data as ReplyOf<`POST ${Path}`> & { code?: number; message?: string }
  // Success is judged by the `code` in the reply's body, not by the HTTP status. A body that isn't
  // JSON arrives as plain text, has no `code` and so is rejected too.
  if (reply.code !== 200) throw new Error(reply.message)
  return reply
}

/** Browser implementation: in-app dialogs replace the system prompts. */
export const native: NativeApi = {
  push,
  setIconBadge: (count) => {
    log('setIconBadge', count)
    const badge = navigator as Navigator & { setAppBadge?: (count: number) => Promise<void> }
    // The optional call skips the whole chain, `catch` included, where the browser has no badge
    // support. A rejected badge is ignored because the count is only decoration.
    badge.setAppBadge?.(count).catch(() => undefined)
  },
  // The stub key includes the package, so tests can mark one app as missing while the others keep
  // the default `true`. The scheme plays no part here.
  isAppInstalled: (packageName) => stubOr(`installed:${packageName}`, () => true),
  hasFileModule: () => stubOr('hasFileModule', () => true),
  signInProviders: () => stubOr('signInProviders', () => ['weixin']),
  async wechatAuthorise() {
    const accounts = ['微信账号（未绑定手机号）', '另一个微信账号', '拒绝授权']
    const names = ['wx-new', 'wx-other']
    // The sheet's index picks the account: 0 gives `wx-new`, 1 gives `wx-other`. Index 2, the
    // refusal, lies past the end of `names`, and a dismissed sheet becomes -1; both give undefined
    // and are rejected below. A stub supplies the account itself, not an index.
    const account = await stubOr('wechatAuthorise', async () => names[(await showActionSheet(accounts)) ?? -1])
    if (!account) throw new Error('用户拒绝了微信授权')
    return (await askStandIn('/standIn/wechat/authorise', { account })).data.code
  },
  async wechatPhoneCode() {
    const allowed = await stubOr('wechatPhoneCode', () =>
      showModal({
        content: '允许“Tolvar艺术”使用您微信绑定的手机号吗？',
        confirmText: '允许',
        cancelText: '拒绝',
      }),
    )
    if (!allowed) throw new Error('用户拒绝了微信授权')
    return (await askStandIn('/standIn/wechat/phoneGrant', {})).data.code
  },
  async wechatShare(share) {
    log('wechatShare', share)
    // The dialogs are imported on first use, so they aren't loaded until someone shares, and not
    // at all when the result is stubbed.
    return stubOr('wechatShare', async () => (await import('./dialogs')).showWeChatShare(share))
  },
  async requestPayment(orderId, yuan) {
    const choices = [`模拟支付 ¥${yuan.toFixed(2)}（不会实际扣款）`, '模拟支付失败']
    // Index 0 gives `true`, 1 gives `'failed'`, and a dismissed sheet gives undefined through -1.
    // Cancelling and failing thus reject with different messages, and only `true` goes on to
    // report the order as paid.
    const outcome = await stubOr('requestPayment', async () => [true, 'failed'][(await showActionSheet(choices)) ?? -1])
    if (!outcome) throw new Error('已取消支付')
    if (outcome === 'failed') throw new Error('支付失败，请重试')
    await askStandIn('/standIn/pay', { orderId })
  },
  // A stub outranks `granted`, so a test can report a permission as missing even after it was
  // granted.
  hasPermission: async (permission) => stubOr(`has:${permission}`, () => granted.has(permission)),
  async requestPermission(permission) {
    log('requestPermission', permission)
    // An earlier grant skips the prompt. A stubbed yes is also remembered below, so
    // `hasPermission` then agrees with it unless it has a stub of its own.
    const allowed = await stubOr(`request:${permission}`, () => granted.has(permission) || promptFor(permission))
    if (allowed) granted.add(permission)
    return allowed
  },
  openAppSettings: () => {
    log('openAppSettings')
    void showModal({
      title: '系统设置',
      content: '请在浏览器的网站设置中管理本应用的权限。',
      showCancel: false,
      confirmText: '知道了',
    })
  },
  async saveToAlbum(path, name) {
    log('saveToAlbum', name)
    // Checked before the file is fetched, so a stubbed failure saves nothing.
    if (!(await stubOr('saveToAlbum', () => Promise.resolve(true)))) throw new Error('保存失败')
    await saveFile(path, name)
  },
  async openDocument(path, name) {
    log('openDocument', name)
    await saveFile(path, name)
  },
}
