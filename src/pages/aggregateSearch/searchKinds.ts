/*
 * Turns a search reply into display rows, each pairing an item with the component that draws it.
 * Two tables steer this: `tabs` says which kind of record a tab lists, and `sections` says how the
 * overview is composed. `rowsOf` looks up the tab, converts the records with the maker of their
 * kind and, for the overview, cuts each section to its size and puts a heading on its first row.
 */
import type { Component } from 'vue'
import type { SearchCategory, SearchKind, SearchRecords, SearchReply } from '@contract/search'
import ActivityRow from './parts/ActivityRow.vue'
import ContentRow from './parts/ContentRow.vue'
import SummaryRow from './parts/SummaryRow.vue'
import UserRow from './parts/UserRow.vue'
import { toActivityItem, toContentItem, toUserItem, type SearchItem } from './searchResults'

/** A row's component with the props that it takes besides its item. */
interface RowView {
  is: Component
  props?: object
}

/**
 * The mapped type demands a maker for each kind. The content makers need their wrapping functions:
 * `map` would otherwise pass the index as the second argument, where `toContentItem` expects the
 * kind.
 */
const itemMakers: { [Kind in SearchKind]: (record: SearchRecords[Kind]) => SearchItem } = {
  course: (record) => toContentItem(record, 'course'),
  video: (record) => toContentItem(record, 'video'),
  teacher: toUserItem,
  article: (record) => toContentItem(record, 'article'),
  activity: toActivityItem,
  topic: (record) => toContentItem(record, 'topic'),
  user: toUserItem,
}

/**
 * A kind that is absent from the reply, or is not an array, gives no items.
 */
const itemsOf = <Kind extends SearchKind>(kind: Kind, records?: SearchRecords[Kind][]) =>
  Array.isArray(records) ? records.map(itemMakers[kind]) : []

/**
 * A tab without `list` is the overview. The category `activities` lists the kind `activity`, so
 * one name can't be used for the other.
 */
export const tabs: { category: SearchCategory; name: string; list?: { kind: SearchKind; row: RowView } }[] = [
  { category: 'all', name: '综合' },
  { category: 'video', name: '视频', list: { kind: 'video', row: { is: ContentRow, props: { isVideo: true } } } },
  { category: 'teacher', name: '名师', list: { kind: 'teacher', row: { is: UserRow } } },
  { category: 'article', name: '图文', list: { kind: 'article', row: { is: ContentRow } } },
  { category: 'user', name: '用户', list: { kind: 'user', row: { is: UserRow } } },
  { category: 'activities', name: '活动', list: { kind: 'activity', row: { is: ActivityRow } } },
]

/** The overview. `more` is the tab that lists the rest; topics have none. */
const sections: { title: string; kinds: SearchKind[]; size: number; row: RowView; more?: SearchCategory }[] = [
  {
    title: '视频',
    kinds: ['course', 'video'],
    size: 10,
    row: { is: ContentRow, props: { isVideo: true, opensAuthor: true } },
    more: 'video',
  },
  { title: '名师推荐', kinds: ['teacher'], size: 3, row: { is: UserRow }, more: 'teacher' },
  { title: '图文', kinds: ['article'], size: 1, row: { is: SummaryRow }, more: 'article' },
  { title: '话题', kinds: ['topic'], size: 1, row: { is: SummaryRow, props: { isTopic: true } } },
  {
    title: '活动',
    kinds: ['activity'],
    size: 3,
    row: { is: ActivityRow, props: { isBrief: true } },
    more: 'activities',
  },
  { title: '用户', kinds: ['user'], size: 1, row: { is: UserRow }, more: 'user' },
]

export interface ResultRow {
  /**
   * In the overview the section title precedes the item's key: a person found both as teacher and
   * as user has the same item key twice.
   */
  key: string
  item: SearchItem
  view: RowView
  /** The heading above the first row of an overview section. */
  heading?: { title: string; more?: SearchCategory }
}

/** The rows that a reply gives for the tab of `category`. */
export function rowsOf(reply: SearchReply, category: SearchCategory): ResultRow[] {
  // Each category needs an entry in `tabs`; for one without, this destructuring throws.
  const { list } = tabs.find((tab) => tab.category === category)!
  if (list) return itemsOf(list.kind, reply.list).map((item) => ({ key: item.key, item, view: list.row }))

  return sections.flatMap(({ title, kinds, size, row, more }) => {
    // One count above zero among the section's kinds is enough: the video section looks at
    // `courseCount` and `videoCount`.
    const hasCount = kinds.some((kind) => reply.typeInfo?.[`${kind}Count`])
    const heading = { title, more: hasCount ? more : undefined }
    // The cut comes after the kinds are joined, so earlier kinds take the places first. The
    // heading hangs on the first row, so a section without items shows none.
    return kinds
      .flatMap((kind) => itemsOf(kind, reply[kind]))
      .slice(0, size)
      .map((item, place) => ({ key: `${title}:${item.key}`, item, view: row, heading: place ? undefined : heading }))
  })
}
