/*
 * Converts raw search records into the items that the result rows show, with defaults for absent
 * fields. Content, activities and people each have a converter, and each item carries a key for
 * lists and the page that it opens. Content records may lack a type; the caller's kind then fills
 * the gap before key and target are derived from it.
 */
import { relationOf } from '@/interface/follows'
import type { PageTarget } from '@/routeQueries'
import { timeText } from '@/utils/timeUtils'
import type { ActivitySearchRecord, ContentSearchRecord, PersonSearchRecord } from '@contract/search'

/**
 * Expects `type` to be filled in: an untyped article would open the course page, which takes
 * whatever is neither topic nor article. Among articles, exactly `Mp4` leads to the video page.
 */
function targetOf({ type, id, lessonId, title, PngORMp4Type }: ContentSearchRecord): PageTarget {
  if (type === 'topic') return { route: 'pages/linkTopics/linkTopics', query: { topicID: id, topicTitle: title } }
  if (type !== 'article') return { route: 'pages/courseDetails/courseDetails', query: { collectionId: id, lessonId } }
  return { route: PngORMp4Type === 'Mp4' ? 'pages/explore/video-detail' : 'pages/explore/detail', query: { id } }
}

/** `kind` stands in for a record without a type of its own. */
export const toContentItem = (record: ContentSearchRecord, kind: ContentSearchRecord['type']) => ({
  key: [record.type ?? kind, record.id, record.lessonId].join(':'),
  target: targetOf({ ...record, type: record.type ?? kind }),
  title: record.assembleName || record.title || '',
  description: record.introduce ?? '',
  coverUrl: record.Images?.split(',')[0] || record.coverUrl,
  userCode: record.userCode,
  postAuthor: (record.type ?? kind) === 'article' ? record.userCode : undefined,
  nickname: record.nickName ?? '',
  isSchoolAdmin: record.isSchoolAdmin ?? '',
  publishDate: timeText(record.updateTime, 'YYYY年M月D日'),
  duration: record.videoTime,
  playCount: record.viewCounts,
  likeCount: record.likeCount ?? 0,
  commentCount: record.commentCount ?? 0,
  discussionCount: record.discussionCount ?? 0,
})

/**
 * Shared by ended and cancelled activities and by status codes outside the table.
 */
const MUTED = 'bg-paper text-mute'

/** By status code. */
const activityStatuses = [
  { text: '待审核', tint: 'bg-gold/12 text-gold-dark' },
  { text: '审核通过', tint: 'bg-success/9 text-success' },
  { text: '进行中', tint: 'bg-accent-tint text-accent' },
  { text: '已结束', tint: MUTED },
  { text: '审核未通过', tint: 'bg-gold/12 text-gold-dark' },
  { text: '已取消', tint: MUTED },
]

/**
 * The status is used as an index into `activityStatuses`, so the order of that table matters: 2
 * gives 进行中, while 6 gives 未知状态.
 */
export const toActivityItem = (record: ActivitySearchRecord) => ({
  key: `activity:${record.Id}`,
  target: { route: 'page_activity/pages/activity_detail/activity_detail', query: { id: record.Id } } as PageTarget,
  title: record.Title ?? '',
  description: record.Summary ?? '',
  coverUrl: record.CoverImg,
  organizer: record.Organizer ?? '',
  location: record.Location ?? '',
  startTimeFormatted: timeText(record.StartTime, 'YYYY-MM-DD HH:mm'),
  status: activityStatuses[record.Status] ?? { text: '未知状态', tint: MUTED },
})

/**
 * Serves teachers and users alike. `||` also replaces an empty nickname or introduction, whereas
 * `??` keeps a count of 0 as it is.
 */
export const toUserItem = (record: PersonSearchRecord) => ({
  key: `user:${record.userCode}`,
  target: { route: 'pages/userDetails/userDetails', query: { userCode: record.userCode } } as PageTarget,
  userCode: record.userCode,
  nickname: record.nickname || '未设置昵称',
  introduce: record.introduce || '暂无简介',
  isSchoolAdmin: record.isSchoolAdmin ?? '',
  followCount: record.followCount ?? 0,
  fansCount: record.fansCount ?? 0,
  relation: relationOf(record.relationStatus),
})

/**
 * These types follow from the converters, so a changed field there changes them here.
 */
export type SearchResultItem = ReturnType<typeof toContentItem>
export type SearchActivityItem = ReturnType<typeof toActivityItem>
export type SearchUserItem = ReturnType<typeof toUserItem>
/**
 * Other code tells the members apart by the presence of a field: `relation` exists on people and
 * `postAuthor` on content, where it is undefined for anything but articles. Adding either name to
 * another converter would change which rows are treated as such.
 */
export type SearchItem = SearchResultItem | SearchActivityItem | SearchUserItem
