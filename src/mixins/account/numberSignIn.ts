import { useAction } from '@/mixins/action'
import type { RoutePath } from '@/routes'
import { showToast } from '@/shell/feedback'
import { relaunch } from '@/shell/pageStack'
import { isMobile, isSmsCode } from '@/utils/contact'
import type { Reply, ResponseEnvelope } from '@/utils/request'
import { hasSession, type LoginData } from '@/utils/session'
import { useSchoolChoice } from './schoolChoice'

/** The first thing wrong with what was typed, or nothing. */
export function numberProblem(phone: string, code: string) {
  if (!isSmsCode(code)) return '请正确填写验证码'
  return isMobile(phone) ? undefined : '手机号码不正确'
}

interface Way {
  send: () => Reply<LoginData | null>
  /** What the user must read before the app opens. */
  tell?: () => Promise<unknown>
}

/** Signs in on an older page; whoever is signed in already goes on to `home`. */
export function useNumberSignIn(home: RoutePath, first = home) {
  const { schools, signIn, choose, decline } = useSchoolChoice(first, home)
  const { run } = useAction()

  async function enter({ send, tell }: Way) {
    let reply: ResponseEnvelope<LoginData | null> | undefined
    const isGranted = await run({
      loading: '登录中..',
      send: async () => (reply = await send()),
      failure: '登录失败',
    })
    if (!isGranted || !reply) return
    await tell?.()
    await signIn(reply).then(
      () => showToast('登录成功', { icon: 'success' }),
      () => showToast('登录失败', { icon: 'error' }),
    )
  }

  if (hasSession()) void relaunch(home)
  return { schools, enter, choose, decline }
}
