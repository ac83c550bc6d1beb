import { data, endpoint, publicFile } from './endpoint'
import { integer, optional, optionalText, pageNumber, pageSize, paging, text } from './fields'

/** The values of `isPublish`. */
export const ReviewState = { draft: 0, pending: 1, published: 2, rejected: 3, offline: 4 } as const

export const TrialType = { seconds: 1, lessons: 2 } as const

/** One lesson. */
export interface AssembleInfo {
  id: number
  /** Its position, from 1. */
  assembleNumber: number
  assembleName: string
  creatTime: string
  coverName: string
  videoTime: number
  /** How much of it the viewer may watch; a `preview` ends early. */
  access: 'full' | 'preview' | 'locked'
  /** The video's address, valid for some hours. Empty for a locked lesson, and unless the course was asked by `id`. */
  fileName: string
  /** The same as a stream, where there is one and the access is full. */
  m3u8FileName: string
}

/** Prices are in yuan; `discountPrice` is the one charged. */
export interface PriceInfo {
  id: number
  totalPrice: number
  discountPrice: number
  isTrialAllowed: boolean
  trialType: number
  /** Seconds or lessons, as the author typed it. */
  trialValue: string
  remark: string
}

export interface CourseInfo {
  id: number
  title: string
  introduce: string
  coverName: string
  /** The seconds of all lessons together. */
  videoTime: number
  viewCounts: number
  likeCount: number
  commentCount: number
  shareCount: number
  publishTime: string
  updateTime: string
  isPublish: number
  /** 1 a collection, 0 a single video. */
  isAssemble: number
  assembleInfoList: AssembleInfo[]
  userCode: string
  nickName: string
  userIcon: string
  specialID: number
  isPaid: boolean
  priceInfo: PriceInfo | null
  isPurchased: boolean
  isPublishLike: number
  /** The author's fans, and the viewer's relation to the author. */
  followCount: number
  relationStatus: string
}

export interface BannerItem {
  cover: string
  activityTitle?: string
  subtitle?: string
  /** A web address, or a route with its query. */
  source?: string
}

export interface RecommendedTeacher {
  userCode: string
  name: string
  avatar: string
  isHot: boolean
  title: string
  description: string
  courses: number
  hotCourse: string
  courseHeat: number
  students: number
  rating: number
  relationStatus: string
}

export default {
  /**
   * Published courses, and the user's own in every state. `sortType` 0 is by plays, 1 newest first, 2 by last change;
   * `specialID` 0 is every category.
   */
  'POST /ListCouseInfo': endpoint(
    {
      page: pageNumber,
      size: pageSize(10, 300),
      id: optional(integer()),
      userCode: optionalText(),
      isSelf: optional(integer(0, 1)),
      isPublish: optional(integer(0, 4)),
      isAssemble: optional(integer(0, 1)),
      title: optionalText(100),
      specialID: optional(integer()),
      sortType: optional(integer(0, 2)),
    },
    data<{ list: CourseInfo[]; totalRows: number; isAssembleTotal: number; noAssembleTotal: number }>(),
  ),
  /** The address comes with the lesson. It is signed, because a video element sends no token. */
  'GET /lessonVideo/:id': publicFile({ id: integer(), viewer: text(), expires: integer(), signature: text() }),
  /** `TypeID` 1 is the home view, 2 the course view. */
  'POST /ListBannerToShow': endpoint({ TypeID: integer() }, data<Required<BannerItem>[]>()),
  /** `CertifiedType` is the name of a specialty, such as "钢琴". */
  'POST /api/CertifiedController/GetRecommendedTeachers': endpoint(
    { ...paging, CertifiedType: optionalText() },
    data<{ list: RecommendedTeacher[]; total: number }>(),
  ),
  /** An order to pay, in yuan; null when the user has the course already. */
  'POST /api/CouseOrder/create': endpoint({ couseID: integer() }, data<{ orderId: string; amount: number } | null>(), {
    once: true,
  }),
  'POST /api/CouseOrder/confirm': endpoint({ orderId: text() }, data()),
}
