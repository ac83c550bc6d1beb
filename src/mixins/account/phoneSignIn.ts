/*
 * Signs in with a phone number in two stages. `useAction` sends the request and shows its
 * failures, then `useSchoolChoice` completes the sign-in, either opening the app or filling
 * `schools` for the user to pick from. The reply is kept in a local variable between the stages,
 * because `run` returns only a boolean.
 */
import { markCurrentAccount } from '@/common/account/savedAccounts'
import { useAction } from '@/mixins/action'
import type { RoutePath } from '@/routes'
import { showToast } from '@/shell/feedback'
import { relaunch } from '@/shell/pageStack'
import type { Attempt } from '@/utils/attempt'
import { isSmsCode } from '@/utils/contact'
import type { Reply, ResponseEnvelope } from '@/utils/request'
import { hasSession, type LoginData } from '@/utils/session'
import { isMobile } from '@contract/phoneNumbers'
import { useSchoolChoice } from './schoolChoice'

/** The first validation error, if any. */
export function validatePhoneSignIn(phone: string, code: string) {
  if (!isSmsCode(code)) return '请正确填写验证码'
  return isMobile(phone) ? undefined : '手机号码不正确'
}

interface SignInOptions {
  send: (attempt: Attempt) => Reply<LoginData | null>
  /** Shows a message that the user must confirm before the app opens. */
  beforeRedirect?: () => Promise<unknown>
}

/** Sign-in for the legacy pages; redirects to `home` if the user is already signed in. */
export function usePhoneSignIn(home: RoutePath, first = home) {
  const { schools, signIn, choose, decline } = useSchoolChoice(first, home)
  const { run } = useAction()

  async function submit({ send, beforeRedirect }: SignInOptions) {
    let reply: (ResponseEnvelope<LoginData | null> & { Message?: string }) | undefined
    const succeeded = await run({
      loading: '登录中..',
      // The assignment's value is also what `run` receives, so it judges the same reply that
      // `signIn` gets later.
      send: async (attempt) => (reply = await send(attempt)),
      failure: '登录失败',
    })
    if (!succeeded || !reply) return
    await beforeRedirect?.()
    // `signIn` also resolves when several schools are left to choose from, so the success handler
    // can run before the app opens.
    await signIn(reply).then(
      () => {
        markCurrentAccount()
        if (reply?.Message === '用户登录成功') showToast('登录成功', { icon: 'success' })
      },
      () => showToast('登录失败', { icon: 'error' }),
    )
  }

  if (hasSession()) void relaunch(home)
  return { schools, submit, choose, decline }
}
