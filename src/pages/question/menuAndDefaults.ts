/*
 * Static data for a question page: fallback categories, the music subjects and the menu entries,
 * each of which ties an access-check name to a label, a look and a route. Nothing is computed
 * here; other code renders the arrays and navigates from them.
 */
import type { Category, Subject } from '@/interface/questions/plates'
import type { RoutePath } from '@/routes'

/** Shown until the server's lists have loaded. */
export const defaultCategories: Category[] = [
  { name: '音乐', bigCategoryID: '1', titleField: 'TK' },
  { name: '英语', bigCategoryID: '2', titleField: 'YY' },
]

/**
 * Both rows carry the bigCategoryID of 音乐 in `defaultCategories`, so the two lists have to change
 * together.
 */
export const musicSubjects: Subject[] = [
  { name: '乐理', bigCategoryID: '1', sectionID: '3' },
  { name: '练耳', bigCategoryID: '1', sectionID: '2' },
]

interface Entry {
  /** The action name passed to `accessControlFn`. */
  id: string
  text: string
  icon: string
  tint: string
  route: RoutePath
  /**
   * Left out by entries whose page opens without parameters; 错题本 is the one that passes a route
   * along.
   */
  query?: Record<string, string>
}

export const entries: Entry[] = [
  {
    id: 'specializedBtn',
    text: '专项训练',
    icon: 'i-tabler-target-arrow',
    tint: 'text-accent',
    route: 'page_question/pages/specialized/specialized',
  },
  {
    id: 'questionPopup',
    text: '错题本',
    icon: 'i-tabler-circle-x',
    tint: 'text-violet',
    route: 'page_question/pages/questionPopup/questionPopup',
    query: { route: 'pages/question/question' },
  },
  {
    id: 'collectBtn',
    text: '我的收藏',
    icon: 'i-tabler-star',
    tint: 'text-gold',
    route: 'page_question/pages/collect/collect',
  },
  {
    id: 'collatedBankBtn',
    text: '校本库',
    icon: 'i-tabler-school',
    tint: 'text-exam',
    route: 'page_question/pages/collatedBank/collatedBank',
  },
]
