/*
 * Drives `checkPermissionsWithExplain` through the real explanation dialog on a simulated phone.
 * `openPage` loads fresh modules and mounts a small page, and the tests then set the phone's
 * answers, start a check and press the dialog's buttons. What the phone was asked is read from its
 * recorded calls, and messages from the feedback state. A check that opens the dialog stays
 * pending until somebody answers it, so those tests keep the promise and await it after the press.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick, type App } from 'vue'
import type { feedback } from '@/shell/feedback'
import { eventually } from '../../tests/eventually'

/**
 * `answers` is keyed by question and permission, such as `has:record` or `request:camera`; `calls`
 * records what the page asked for.
 */
interface Phone {
  answers: Record<string, boolean>
  calls: { name: string; value: unknown }[]
}

let app: App
let pressBack: () => boolean
let phone: Phone
let asked: typeof feedback
let check: ReturnType<typeof import('./permissionMixin').usePermission>['checkPermissionsWithExplain']

/** A page that asks for permissions, on a phone of one system. */
async function openPage(platform: 'android' | 'ios' = 'android') {
  // The open explanation is module state and the platform is mocked per page, so the modules are
  // loaded anew. The imports have to come after `doMock`, which isn't hoisted, and the overlays
  // and feedback must be imported here too, or the test would watch other instances than the page
  // uses.
  vi.resetModules()
  vi.doMock('@/shell/device', () => ({ platform, appVersion: {} }))
  const { usePermission } = await import('./permissionMixin')
  const { default: PermissionExplainModal } = await import('@/components/ui/PermissionExplainModal.vue')
  pressBack = (await import('@/shell/overlays')).dismissTopOverlay
  asked = (await import('@/shell/feedback')).feedback
  phone = (window as unknown as { tolvarNative: Phone }).tolvarNative
  document.body.innerHTML = '<div id="app"></div>'
  app = createApp({
    setup() {
      check = usePermission().checkPermissionsWithExplain
      return () => h(PermissionExplainModal)
    },
  })
  app.mount('#app')
}

const dialog = () => document.querySelector('[role=dialog]')
const buttons = () =>
  [...dialog()!.querySelectorAll('button')].map((button) => button.getAttribute('aria-label') ?? button.textContent)
const requests = () => phone.calls.filter(({ name }) => name === 'requestPermission').map(({ value }) => value)

async function press(label: string) {
  // The dialog opens only after the granted permissions have been looked up asynchronously, so it
  // can't be expected right after `check`.
  await eventually(() => expect(dialog()).not.toBeNull())
  const button = [...dialog()!.querySelectorAll('button')].find((one) => one.textContent === label)
  button!.click()
  await nextTick()
}

beforeEach(() => {
  vi.stubGlobal('isSecureContext', true)
  Object.assign(navigator, { mediaDevices: {} })
  return openPage()
})
afterEach(() => app.unmount())

test('granted permissions are not explained', async () => {
  phone.answers['has:record'] = true
  expect(await check('VOICE_RECORDING')).toBe(true)
  expect(dialog()).toBeNull()
  expect(requests()).toEqual([])
})

test('explained, agreed, granted: the page may go on', async () => {
  Object.assign(phone.answers, { 'request:camera': true, 'request:photoLibrary': true })
  const answer = check('IMAGE_SELECTION')
  await eventually(() => expect(dialog()?.textContent).toContain('图片选择权限'))
  expect(dialog()!.textContent).toContain('用于访问您的照片和视频，方便您选择和分享内容')
  await press('继续')
  expect(await answer).toBe(true)
  expect(requests()).toEqual(['camera', 'photoLibrary'])
})

test('denied permissions are named, and the settings are offered', async () => {
  Object.assign(phone.answers, { 'request:camera': false, 'request:record': true, 'request:photoLibrary': false })
  const answer = check('EXAM_RECORDING')
  await press('继续')
  await eventually(() => expect(asked.modals).toHaveLength(1))
  // The microphone was granted, so the text names just the camera and the album.
  expect(asked.modals[0]).toMatchObject({
    title: '权限请求',
    content: '需要相机权限、相册权限才能继续操作，是否去设置？',
  })
  // Agreeing to open the settings doesn't turn the answer into true: the check reports what was
  // granted in this round.
  asked.modals[0]!.settle(true)
  expect(await answer).toBe(false)
  expect(phone.calls.map(({ name }) => name)).toContain('openAppSettings')
})

test.each([
  ['取消', () => press('取消')],
  ['the back button', () => eventually(() => expect(pressBack()).toBe(true))],
  [
    'leaving the page',
    () =>
      eventually(() => {
        // Unmounting must wait for the dialog. Before it is open there is nothing to refuse, and
        // an explanation opened afterwards would leave the answer pending.
        expect(dialog()).not.toBeNull()
        app.unmount()
      }),
  ],
])('%s refuses, and the system asks nothing', async (_way, refuse) => {
  const answer = check('MUSIC_TOOLS')
  await refuse()
  expect(await answer).toBe(false)
  expect(requests()).toEqual([])
  // No overlay may be left behind, so another press of the back button finds nothing to close.
  expect(pressBack()).toBe(false)
})

test('an iPhone leaves the refusal to the system', async () => {
  const android = check('MUSIC_TOOLS')
  await eventually(() => expect(buttons()).toEqual(['关闭', '取消', '继续']))
  await press('取消')
  await android
  app.unmount()
  await openPage('ios')
  // Nobody answers this dialog; unmounting the page after the test settles it.
  void check('MUSIC_TOOLS')
  await eventually(() => expect(buttons()).toEqual(['继续']))
})

test('outside a secure context recording is refused with the reason, while pictures can still be chosen', async () => {
  vi.stubGlobal('isSecureContext', false)
  // Everything is granted already, so the refusal of the recording can come only from the check of
  // the secure context, which runs before the permissions are looked up.
  phone.answers = { 'has:camera': true, 'has:photoLibrary': true, 'has:record': true }
  expect(await check('IMAGE_SELECTION')).toBe(true)
  expect(await check('EXAM_RECORDING')).toBe(false)
  expect(JSON.stringify(asked)).toContain('不是安全连接')
})
