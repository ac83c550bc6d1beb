/*
 * Turns the payload of a deep link into a route and its query, without opening anything itself.
 * Role-based types are tried first and ask the server which screen fits; the others are looked up
 * in a fixed table that also names the payload fields to pass on. An undefined result means that
 * there is no screen to open, while an exception reaches the caller as a failed navigation.
 */
import { getIdentity } from '@/interface/account/identity'
import { getCertifiedType } from '@/interface/exams'
import type { RoutePath } from '@/routes'
import { showToast } from '@/shell/feedback'
import { currentUser } from '@/utils/session'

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

/**
 * `type` may be 3 or '3', since lookups convert it with `Number`; text that is not a number
 * matches no row.
 */
export type DeepLinkPayload = { type: number | string } & Record<string, string | number | undefined>

interface Target {
  route: RoutePath
  query: Record<string, string | number | undefined>
}

/**
 * Only the fields listed in `keys` reach the page; whatever else the link carries is dropped.
 */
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
    const reply = await getCertifiedType(examId)
    // Throwing makes the caller report a failed navigation, unlike the undefined below, which ends
    // quietly after its own toast.
    if (!reply) throw new Error('未收到回复')
    // As text, 1 and '1' select the same branch.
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
  // Every identity other than 1001 gets the details page. The scoring page takes the same student
  // code under the name `studentId`.
  async [DeepLinkType.EXAM_SCORING]({ examId, studentUserCode }) {
    const reply = await getIdentity()
    if (!reply) throw new Error('未收到回复')
    return String(reply.data) === '1001'
      ? { route: 'page_question/pages/examScoring/examScoring', query: { examId, studentId: studentUserCode } }
      : { route: 'page_question/pages/examDetails/examDetails', query: { examId, studentUserCode } }
  },
}

/** The screen that a link stands for, if any. */
export async function targetOf(payload: DeepLinkPayload): Promise<Target | undefined> {
  const decide = roleBasedTargets[Number(payload.type)]
  if (decide) return decide(payload)
  const row = deepLinkRoutes[Number(payload.type)]
  // Empty strings and 0 become undefined, but the key stays: type '5' with examId '8' and
  // studentUserCode '' gives { examId: '8', studentUserCode: undefined }.
  return row && { route: row.route, query: Object.fromEntries(row.keys.map((key) => [key, payload[key] || undefined])) }
}
