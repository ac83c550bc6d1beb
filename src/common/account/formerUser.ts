import { removeStorage, storageKeys } from '@/shell/storage'
import { survivesSignOut } from '@/utils/session'
import { bringChoicesBack, putChoicesAside } from './savedAccounts'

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

/**
 * Unlike a sign-out, a switch of accounts keeps the storage: the next user must not find traces of the former one, whose
 * choices come back with the account.
 */
export function handOverPhone(former: string | undefined, next: string) {
  if (former && former !== next) {
    putChoicesAside(former)
    storageKeys().forEach((key) => isShared(key) || removeStorage(key))
  }
  bringChoicesBack(next)
}
