/*
 * Fixed content for a music dictionary's start page: entries that lead to other pages, sample
 * queries, tags and one featured piece. It is plain data, with nothing loaded or computed.
 */
import type { PageTarget } from '@/routeQueries'

/**
 * Two entries share the search route and differ by `query`, so the route can't serve as a unique
 * key; `text` can.
 */
export const modules: (PageTarget & { text: string; icon: string })[] = [
  { text: '音乐术语', route: 'page_tools/musicDictionary_manage/search/search', icon: 'terms.png' },
  { text: '音乐史', route: 'page_tools/musicDictionary_manage/history/history', icon: 'history.png' },
  { text: '和弦查询', route: 'page_tools/musicDictionary_manage/chord/chord', icon: 'chord.png' },
  {
    text: '乐器百科',
    route: 'page_tools/musicDictionary_manage/search/search',
    query: { category: 'instruments' },
    icon: 'instrument.png',
  },
]

export const popularQueries = [
  { id: '101', title: '和弦进行', category: '和声' },
  { id: '102', title: 'C大调音阶', category: '音阶' },
  { id: '103', title: '小提琴', category: '乐器' },
  { id: '104', title: '贝多芬', category: '音乐家' },
]

export const hotTags = ['属七和弦', '五声音阶', '莫扎特']

export const dailyMusic = {
  title: '月光奏鸣曲',
  composer: '路德维希·凡·贝多芬',
  date: '今日推荐',
  cover: 'moonlight.jpg',
  description: '升c小调第十四钢琴奏鸣曲作于1801年，第一乐章以绵延的三连音托起沉静的旋律，令人联想到月光下的湖面。',
  audio: 'audio/moonlight.mp3',
}
