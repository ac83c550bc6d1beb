/*
 * Defines what each tab of a user's home page renders from the profile, and which tabs appear, in
 * order, on one's own page, a verified user's and an ordinary one.
 */
import { defineAsyncComponent, h } from 'vue'
import type { ProfileViewInfo } from '@/common/profile/profileView'
import FollowList from '@/components/posts/FollowList.vue'
import EmptyState from '@/components/ui/EmptyState.vue'
import CourseList from './CourseList.vue'
import CourseTab from './CourseTab.vue'
import HomeTab from './HomeTab.vue'

/**
 * Its code is fetched only when the tab is first rendered.
 */
const ExamTab = defineAsyncComponent(() => import('./ExamTab.vue'))

/**
 * `satisfies` checks the functions but keeps the exact keys, so `TabName` stays a union and
 * `tabLists` can't name a tab without a view.
 */
export const tabViews = {
  视频: ({ userId }) => h(CourseList, { userCode: userId, class: 'px-4 pt-2' }),
  主页: (userInfo) => h(HomeTab, { userInfo }),
  课程: ({ userId }) => h(CourseTab, { userCode: userId }),
  动态: ({ userId }) => h(FollowList, { userCode: userId, class: 'pt-1' }),
  行程: () => h(EmptyState, { text: '暂无行程' }, () => '还没有添加任何行程'),
  考试: () => h(ExamTab),
} satisfies Record<string, (userInfo: ProfileViewInfo) => unknown>

export type TabName = keyof typeof tabViews

export const tabLists: Record<'own' | 'verified' | 'ordinary', TabName[]> = {
  own: ['视频', '动态'],
  verified: ['主页', '课程', '动态', '行程'],
  ordinary: ['动态', '行程'],
}
