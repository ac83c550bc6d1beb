/*
 * Chooses the exam menu for an identity. The menus are searched in order and the first that lists
 * the identity wins, so the last one, which lists every value of Identity, serves those that the
 * earlier ones don't name. A teacher who is also the school's admin gets the administration
 * entries on top.
 */
import { schoolRole } from '@/common/school/roles'
import type { RoutePath } from '@/routes'
import { Identity } from '@contract/identities'

export interface MenuEntry {
  title: string
  description: string
  icon: string
  route: RoutePath
  /** What the school's exam list is opened for: 1 invigilating, 2 reviewing. */
  exaUrlKey?: number
}

/**
 * Two entries open this same route; their exaUrlKey tells them apart.
 */
const schoolList = 'pages/examination/examinationList'

// prettier-ignore
const menus: { identities: string[]; title: string; entries: MenuEntry[] }[] = [
  {
    identities: ['1', '5'],
    title: '考试管理',
    entries: [
      { title: '考试管理', description: '一键管理考试', icon: 'i-tabler-clipboard-list', route: 'pages/examination/examinationGo' },
    ],
  },
  {
    identities: ['2'],
    title: '我要监考',
    entries: [
      { title: '我要监考', description: '线上监考超便利', icon: 'i-tabler-video', route: schoolList, exaUrlKey: 1 },
      { title: '我要批阅', description: '在线批阅试卷', icon: 'i-tabler-checklist', route: schoolList, exaUrlKey: 2 },
    ],
  },
  {
    identities: Object.values(Identity),
    title: '加入考试',
    entries: [
      { title: '加入考试', description: '线上考试超便利', icon: 'i-tabler-door-enter', route: 'page_question/pages/joinExamRoom/joinExamRoom' },
      { title: '创建考试', description: '一键启动考场', icon: 'i-tabler-calendar-plus', route: 'page_question/pages/createExamRoom/createExamRoom' },
    ],
  },
]

/**
 * An identity that no menu lists gets a title without entries instead of an error.
 */
const menuOf = (identity: string) =>
  menus.find(({ identities }) => identities.includes(identity)) ?? { title: '创建考试', entries: [] }

/** A teacher with an account of her own may also administer the school that she has signed in to. */
export function menuFor(identity: string) {
  const { title, entries } = menuOf(identity)
  const alsoAdministers = identity === Identity.teacher && schoolRole() === 'admin'
  // Spread into a new array, because adding to entries itself would change the shared menu for
  // later calls. The title stays that of the teacher's own menu.
  return { title, entries: alsoAdministers ? [...entries, ...menuOf('1').entries] : entries }
}
