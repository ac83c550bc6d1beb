/*
 * Holds the study menu as data and picks an icon and tint for a subject by its name. Each menu
 * item joins a route, and a query where needed, with its look. Two items carry a flag for needing
 * answer records, but the array itself is unfiltered, so whoever renders it has to apply the flag.
 */
import type { PageTarget } from '@/routeQueries'

export type MenuItem = PageTarget & {
  text: string
  icon: string
  tint: string
  /** Hidden for sight singing, which has no answer records. */
  needsAnswerRecords?: true
}

export const menuItems: MenuItem[] = [
  {
    text: '专项训练',
    icon: 'i-tabler-target-arrow',
    tint: 'text-accent',
    route: 'page_question/pages/specialized/specialized',
  },
  {
    text: '历年真题',
    icon: 'i-tabler-file-certificate',
    tint: 'text-exam',
    route: 'page_question/pages/historicalExaminationQuestions/historicalExaminationQuestions',
  },
  {
    text: '错题本',
    icon: 'i-tabler-circle-x',
    tint: 'text-violet',
    route: 'page_question/pages/questionPopup/questionPopup',
    query: { route: 'pages/study/study' },
    needsAnswerRecords: true,
  },
  {
    text: '我的收藏',
    icon: 'i-tabler-star',
    tint: 'text-gold',
    route: 'page_question/pages/collect/collect',
    needsAnswerRecords: true,
  },
  { text: '趣味游戏', icon: 'i-tabler-swords', tint: 'text-success', route: 'page_geme/pages/page_geme' },
  {
    text: '校本库',
    icon: 'i-tabler-school',
    tint: 'text-exam',
    route: 'page_question/pages/collatedBank/collatedBank',
  },
]

/**
 * Keyed by the subject's displayed name, so a subject renamed elsewhere loses its own look until
 * the key follows.
 */
const subjectLooks: Record<string, { icon: string; tint: string }> = {
  乐理: { icon: 'i-tabler-music', tint: 'text-accent' },
  练耳: { icon: 'i-tabler-ear', tint: 'text-exam' },
  视唱: { icon: 'i-tabler-microphone-2', tint: 'text-success' },
  美术: { icon: 'i-tabler-palette', tint: 'text-gold' },
  舞蹈: { icon: 'i-tabler-shoe', tint: 'text-accent' },
  书法: { icon: 'i-tabler-writing', tint: 'text-violet' },
}

/**
 * A subject without a row, or a call without a name, gets the book icon instead of undefined.
 */
export const subjectLook = (name = '') => subjectLooks[name] ?? { icon: 'i-tabler-book', tint: 'text-exam' }
