/*
 * Runs the three ways of signing in and ends each in the same success step. SMS code and password
 * share signIn, which takes a request and handles lock, loading and errors; WeChat has its own
 * flow because it may need a phone number or a retry. isLoading is the shared lock: a failure
 * releases it, a success doesn't. When the page shows, an existing session leads to the home tab,
 * and a stored WeChat code resumes that sign-in.
 */
import { ref } from 'vue'
import { validateLoginStatus } from '@/common/account/accounts'
import { getUserSocialInfo } from '@/interface/account/identity'
import { signInByPassword, signInByWeChat } from '@/interface/account/signIn'
import { useSchoolChoice } from '@/mixins/account/schoolChoice'
import { useTimers } from '@/mixins/timers'
import { hideLoading, showLoading, showModal, showToast } from '@/shell/feedback'
import { native } from '@/shell/native'
import { NetworkFailure } from '@/shell/network'
import { onPageShow } from '@/shell/page'
import { openPage, switchTab } from '@/shell/pageStack'
import { getStorage, removeStorage } from '@/shell/storage'
import { errorText } from '@/utils/errorText'
import type { ResponseEnvelope } from '@/utils/request'
import type { LoginData } from '@/utils/session'

type SignInReply = ResponseEnvelope<LoginData> | undefined

/**
 * A missing reply counts as a failure too. Throwing sends a refusal down the same path as a
 * network error.
 */
function requireSuccess(reply: SignInReply) {
  if (reply?.code !== 200) throw new Error(reply?.message || '登录失败')
  return reply
}

/** Sign-in by SMS code, password or WeChat. One runs at a time, and the form stays locked until the page is left. */
export function useSignIn() {
  const isLoading = ref(false)
  const { schools, signIn: finishSignIn, choose } = useSchoolChoice()
  const { after } = useTimers()

  async function onSuccess(reply: ResponseEnvelope<LoginData>) {
    await finishSignIn(reply)
    showToast('登录成功', { icon: 'success' })
  }

  function onFailure(error: unknown) {
    console.error('登录失败:', error)
    isLoading.value = false
  }

  async function signIn(request: () => Promise<SignInReply>, loading?: string) {
    if (isLoading.value) return
    isLoading.value = true
    if (loading) showLoading(loading)
    try {
      await onSuccess(requireSuccess(await request()))
    } catch (error) {
      onFailure(error)
      showToast(errorText(error, '登录失败，请重试'))
    } finally {
      if (loading) hideLoading()
    }
  }

  /** The SMS response has no user data, so it is taken from the profile. */
  const byCode = (reply: ResponseEnvelope<LoginData | null>, phoneNumber: string) =>
    signIn(async () => {
      // Runs inside signIn, so a failed profile request unlocks the form and shows a message like
      // any other failure.
      const profile = await getUserSocialInfo(reply.token)
      if (profile?.code !== 200) throw new Error(profile?.message || '获取用户信息失败')
      const { userCode, nickname } = profile.data
      return { ...reply, data: { ...reply.data, token: reply.token, userCode, nickName: nickname, phoneNumber } }
    }, '登录中...')

  const byPassword = (account: string, password: string) =>
    signIn(() => signInByPassword(account, password), '登录中...')

  async function authorise() {
    const pendingCode = getStorage<string>('wechatOAuthCode')
    // Removed before it is used, so a failed attempt isn't repeated with the same code.
    removeStorage('wechatOAuthCode')
    if (pendingCode) return pendingCode
    if (!native.signInProviders().includes('weixin')) throw new Error('未安装微信')
    return native.wechatAuthorise()
  }

  async function byWeChat(): Promise<void> {
    if (isLoading.value) return
    isLoading.value = true
    showLoading('登录中...')
    try {
      const reply = await signInByWeChat(await authorise())
      if (reply?.code === 202 || reply?.message === '未绑定手机号') {
        // Unlocked by hand, since neither success nor failure is reached; otherwise the form would
        // stay locked on return.
        isLoading.value = false
        await openPage('page_homepage/pages/setting/changePhoneNumber')
      } else {
        await onSuccess(requireSuccess(reply))
      }
    } catch (error) {
      onFailure(error)
      // Hidden here as well, because the finally block runs only after the retry question is
      // answered.
      hideLoading()
      const isConnectionLost = error instanceof NetworkFailure && error.errMsg.includes('(-1005)')
      if (!isConnectionLost) return showToast(errorText(error, '微信登录失败，请重试'))
      const shouldRetry = await showModal({ title: '网络连接中断', content: '网络连接已中断，是否重试登录？' })
      // The retry can start because onFailure has already released the lock.
      if (shouldRetry) after(1000, byWeChat)
    } finally {
      hideLoading()
    }
  }

  onPageShow(() => {
    if (isLoading.value) return
    // Another window may have signed in.
    if (validateLoginStatus().success) void switchTab('pages/recommend/recommend')
    else if (getStorage('wechatOAuthCode')) after(500, () => getStorage('wechatOAuthCode') && byWeChat())
  })

  return { isLoading, schools, byCode, byPassword, byWeChat, choose }
}
