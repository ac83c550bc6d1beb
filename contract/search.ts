import * as v from 'valibot'
import { data, endpoint } from './endpoint'
import { filledText, oneOf, optional, optionalText, pageNumber, pageSize } from './fields'

interface FoundContent {
  type: 'course' | 'video' | 'article' | 'topic'
  id: number
  title: string
  updateTime: string
}

interface Author {
  userCode: string
  nickName: string
  isSchoolAdmin: string
}

/** A course, or a lesson's video with the id of its course. */
export interface VideoSearchRecord extends FoundContent, Author {
  lessonId?: number
  /** A lesson's title. */
  assembleName?: string
  introduce: string
  coverUrl: string
  /** In seconds. */
  videoTime: number
  viewCounts: number
}

export interface PostSearchRecord extends FoundContent, Author {
  coverUrl: string
  PngORMp4Type: 'Png' | 'Mp4'
  /** A post's pictures, joined by ",". */
  Images: string
  likeCount: number
  commentCount: number
}

export interface TopicSearchRecord extends FoundContent {
  discussionCount: number
}

/** Any of them: the app shows them alike. */
export type ContentSearchRecord = FoundContent & Partial<VideoSearchRecord & PostSearchRecord & TopicSearchRecord>

export interface ActivitySearchRecord {
  Id: number
  Title: string
  Summary: string
  CoverImg: string
  StartTime: string
  Organizer: string
  Location: string
  /** 0 pending, 1 approved, 2 running, 3 ended, 4 refused, 5 cancelled. */
  Status: number
}

export interface PersonSearchRecord {
  userCode: string
  nickname: string
  introduce: string
  isSchoolAdmin: string
  followCount: number
  fansCount: number
  isFollowed: boolean
  relationStatus: string
}

/** What can be searched, and the record of each kind. */
export interface SearchRecords {
  course: VideoSearchRecord
  video: VideoSearchRecord
  teacher: PersonSearchRecord
  article: PostSearchRecord
  activity: ActivitySearchRecord
  topic: TopicSearchRecord
  user: PersonSearchRecord
}

export type SearchKind = keyof SearchRecords

export type SearchOverview = { [Kind in SearchKind]: SearchRecords[Kind][] } & {
  typeInfo: Record<`${SearchKind}Count`, number>
}

/** The category "all" fills the overview, any other one `list`. */
export interface SearchReply extends Partial<SearchOverview> {
  list?: SearchRecords[SearchKind][]
  hasMore: boolean
}

const categories = ['all', 'video', 'teacher', 'article', 'user', 'activities'] as const

export type SearchCategory = (typeof categories)[number]

const keyword = v.pipe(optionalText(200, '搜索内容过长'), v.trim())

export default {
  /** The first page of a search also enters its text into the user's history. */
  'POST /ListData': endpoint(
    {
      text: keyword,
      page: pageNumber,
      size: pageSize(16),
      category: oneOf(...categories),
      /** For videos: a music specialty's id, or the name of another art. */
      subCategory: optionalText(16),
      /** 1 newest first. */
      sortType: optional(oneOf('0', '1')),
      publishTimeRange: optional(oneOf('不限', '近一个月', '近半年', '近一年')),
      isPublish: optionalText(8),
      userCode: optionalText(),
    },
    data<SearchReply>(),
  ),
  'POST /AutoCompleteKeyword': endpoint({ text: keyword, size: pageSize(10, 20) }, data<string[]>()),
  /** Oldest first. */
  'POST /GetSearchHistory': endpoint({ userCode: optionalText() }, data<string[]>()),
  'POST /DeleteSearchHistory': endpoint({ keyword: filledText(200), userCode: optionalText() }, data()),
}
