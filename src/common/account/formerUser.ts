import { watch } from 'vue'
import { removeStorage, storageKeys, storedValue } from '@/shell/storage'
import { survivesSignOut } from '@/utils/session'

/** The session that begins, what waits for it, and settings of the phone. */
const SHARED_KEYS = [
  'Authorization',
  'token',
  'loginReturn',
  'loginIput',
  'userInfo',
  'selectSchool',
  'pendingNavigation',
  'wechatOAuthCode',
  'verifyCodeCountdown',
  'myVolume',
  'use-old-transcribe',
]

/** Chats are stored under their owner's code. Whatever isn't named here may be personal. */
const isShared = (key: string) => SHARED_KEYS.includes(key) || key.startsWith('chat_') || survivesSignOut(key)

/** Unlike a sign-out, a switch of accounts keeps the storage; the next user must not find the former one's traces. */
export const forgetFormerUserOnSwitch = () =>
  watch(
    storedValue('loginIput'),
    (_, former) => former && storageKeys().forEach((key) => isShared(key) || removeStorage(key)),
    { flush: 'sync' },
  )
