import { confirmProfile } from '@/common/account/accounts'
import { getIdentity } from '@/interface/account/identity'
import type { RoutePath } from '@/routes'
import { showToast } from '@/shell/feedback'
import { clearLaunchArguments, launchArguments } from '@/shell/launch'
import { openPage, relaunch, topPage } from '@/shell/pageStack'
import { getStorage, removeStorage, setStorage } from '@/shell/storage'
import { $baseURL } from '@/utils/request'
import { currentUser, hasSession } from '@/utils/session'
import { wait } from '@/utils/wait'

const DeepLinkType = {
  JOIN_EXAM: 1,
  VIEW_EXAM: 2,
  COURSE: 3,
  USER_HOME: 4,
  PERSON_SCORE: 5,
  EXPLORE: 6,
  EXAM_SCORING: 7,
  TOPIC_SHARE: 8,
  CREATE_CENTER: 9,
  EXPLORE_VIDEO_DETAIL: 10,
  INVITE_CODE: 11,
  SHARE_VIDEO: 12,
} as const

type DeepLinkPayload = { type: number | string } & Record<string, string | number | undefined>

interface Target {
  route: RoutePath
  query: Record<string, string | number | undefined>
}

const deepLinkRoutes: Record<number, { route: RoutePath; keys: string[] }> = {
  [DeepLinkType.JOIN_EXAM]: {
    route: 'page_question/pages/joinExamRoom/joinExamRoom',
    keys: ['roomCode', 'roomPassword'],
  },
  [DeepLinkType.COURSE]: { route: 'pages/courseDetails/courseDetails', keys: ['collectionId'] },
  [DeepLinkType.USER_HOME]: { route: 'pages/userDetails/userDetails', keys: ['userCode'] },
  [DeepLinkType.PERSON_SCORE]: {
    route: 'page_question/pages/examDetails/examDetails',
    keys: ['examId', 'studentUserCode'],
  },
  [DeepLinkType.EXPLORE]: { route: 'pages/explore/detail', keys: ['id'] },
  [DeepLinkType.TOPIC_SHARE]: { route: 'pages/linkTopics/linkTopics', keys: ['topicID', 'topicTitle'] },
  [DeepLinkType.CREATE_CENTER]: { route: 'pages/testS/testS', keys: [] },
  [DeepLinkType.EXPLORE_VIDEO_DETAIL]: { route: 'pages/explore/video-detail', keys: ['id'] },
  [DeepLinkType.INVITE_CODE]: { route: 'pages/InviteCode/InviteCode', keys: ['inviteCode'] },
  [DeepLinkType.SHARE_VIDEO]: { route: 'pages/explore/video-detail', keys: ['id', 'userCode'] },
}

/** Links whose target depends on the user's role, which the server reports. */
const roleBasedTargets: Record<number, (payload: DeepLinkPayload) => Promise<Target | undefined>> = {
  async [DeepLinkType.VIEW_EXAM]({ examId = '' }) {
    // On demand: the exam requests would otherwise be part of the first load.
    const { getCertifiedType } = await import('@/interface/exams')
    const reply = await getCertifiedType(examId)
    if (!reply) throw new Error('未收到回复')
    const part = String(reply.data)
    if (part === '1') {
      return {
        route: 'page_question/pages/examDetails/examDetails',
        query: { examId, studentUserCode: currentUser()?.userCode },
      }
    }
    if (part === '2') return { route: 'page_question/pages/examReviews/examReviews', query: { examId } }
    showToast('暂不支持查看')
    return undefined
  },
  async [DeepLinkType.EXAM_SCORING]({ examId, studentUserCode }) {
    const reply = await getIdentity()
    if (!reply) throw new Error('未收到回复')
    return String(reply.data) === '1001'
      ? { route: 'page_question/pages/examScoring/examScoring', query: { examId, studentId: studentUserCode } }
      : { route: 'page_question/pages/examDetails/examDetails', query: { examId, studentUserCode } }
  },
}

function fixedTarget(payload: DeepLinkPayload): Target | undefined {
  const row = deepLinkRoutes[Number(payload.type)]
  return row && { route: row.route, query: Object.fromEntries(row.keys.map((key) => [key, payload[key] || undefined])) }
}

/** Links that arrive within this many ms open only one screen. */
const NAVIGATION_DELAY = 500
let isNavigating = false

/** Opens the screen of a link; returns whether one was opened. */
async function handleDeepLinkNavigation(payload: DeepLinkPayload) {
  if (isNavigating) return false
  isNavigating = true
  try {
    const decide = roleBasedTargets[Number(payload.type)]
    const target = decide ? await decide(payload) : fixedTarget(payload)
    if (!target) return false
    await wait(NAVIGATION_DELAY)
    await openPage(target.route, target.query)
    return true
  } catch (error) {
    console.error('导航错误:', error)
    showToast('页面跳转失败')
    setTimeout(() => hasSession() && relaunch('pages/recommend/recommend'), 1500)
    return false
  } finally {
    setTimeout(() => (isNavigating = false), NAVIGATION_DELAY)
  }
}

/** Opens the deep link saved before sign-in; resolves to whether a screen was opened. */
export async function handlePostLoginNavigation() {
  const payload = getStorage<DeepLinkPayload>('pendingNavigation')
  removeStorage('pendingNavigation')
  return payload ? handleDeepLinkNavigation(payload) : false
}

const apiHost = import.meta.env.VITE_SIGN_IN_HOST ?? new URL($baseURL).host

/** The code of a WeChat sign-in that began outside the app, when the text is such a redirect to our own host. */
function signInCodeOf(text: string) {
  if (!URL.canParse(text)) return ''
  const { host, pathname, searchParams } = new URL(text)
  return host === apiHost && pathname.endsWith('oauth') ? (searchParams.get('code') ?? '') : ''
}

function payloadOf(text: string): DeepLinkPayload | undefined {
  try {
    const payload: unknown = JSON.parse(text)
    return payload && typeof payload === 'object' && 'type' in payload && payload.type
      ? (payload as DeepLinkPayload)
      : undefined
  } catch {
    return undefined
  }
}

/** Pages that lead to the sign-in page by themselves. */
const signInRoutes: (RoutePath | undefined)[] = ['pages/login/login', 'pages/initPage/initPage']

/** Handles the launch arguments: a WeChat sign-in code, or a deep link to open now or after sign-in. */
export async function handleStartupParameters() {
  const text = launchArguments()
  clearLaunchArguments()
  if (text.includes('platformId=wechat')) return
  const code = hasSession() ? '' : signInCodeOf(text)
  const payload = payloadOf(text)
  // An expired token ends the session here, so that the link waits for the next sign-in.
  if (payload && hasSession()) await confirmProfile()
  if (code) setStorage('wechatOAuthCode', code)
  if (payload) setStorage('pendingNavigation', payload)
  if (hasSession()) await handlePostLoginNavigation()
  else if ((code || payload) && !signInRoutes.includes(topPage.value?.route)) await relaunch('pages/login/login')
}
