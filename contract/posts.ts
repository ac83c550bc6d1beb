import * as v from 'valibot'
import { data, endpoint } from './endpoint'
import { filledText, integer, oneOf, optional, optionalText, pageNumber, pageSize, paging } from './fields'
import { mentionList, type LikeState, type MentionEntry, type Person } from './posts/interactions'
import { MAX_TOPIC_LENGTH } from './posts/topicTokens'

export interface PublishEntity extends Person, LikeState {
  id: number
  /** With its "@name" and "#name#" tokens. */
  content: string
  /** Topic ids joined by ",", in the order of the topic tokens. */
  hashtagStr: string
  aiyList: MentionEntry[]
  pngORMp4Type: 'png' | 'Mp4'
  /** Paths joined by ","; a video post has the video's. */
  images: string
  compressedImages: string
  coverPng: string
  compressedCoverPng: string
  /** The HLS playlist, or the plain file of a video that could not be converted. */
  videoM3u8Urls: string
  /** In seconds; 0 when unknown. */
  duration: number
  commentCount: number
  shareCount: number
  publishDate: string
  /** 0 while it is under review, which only its author sees. */
  isDisplayed: number
}

interface HashtagEntity {
  id: number
  hashtagString: string
  viewCount: number
  discussionCount: number
}

const id = optional(integer())
const idList = (max: number) => v.pipe(optionalText(max), v.regex(/^[\d,]*$/))
const flag = optional(oneOf('0', '1'))

export default {
  /** Newest first. A filled `notInIdStr` leaves those posts out and takes the place of `pageIndex`. */
  'POST /Publish/ListPublish': endpoint(
    {
      /** "me": the posts of `userCode`; "attention": those of the users followed. */
      type: optional(oneOf('list', 'me', 'attention')),
      id,
      userCode: optionalText(),
      /** The empty text names no topic and finds nothing. */
      hashtagID: v.nullish(idList(16)),
      pngORMp4Type: optional(oneOf('png', 'Mp4')),
      notInIdStr: idList(60_000),
      pageIndex: pageNumber,
      pageSize: pageSize(),
      isPublished: flag,
      isDisplayed: flag,
    },
    data<{ PublishEntityList: PublishEntity[]; TotalRows: number; hasMoreVideos: boolean }>(),
  ),
  /** Yields the id. Others see the post after its review, and not before `prePublishDate` when `isPublished` is 0. */
  'POST /Publish/SavePublish': endpoint(
    {
      content: filledText(500, '内容不能为空'),
      isPublished: flag,
      prePublishDate: optionalText(),
      fromPublishID: id,
      isDisplayed: flag,
      aiyList: mentionList,
      images: optionalText(4000),
      coverPng: optionalText(400),
      pngORMp4Type: oneOf('png', 'Mp4'),
      hashtagID: idList(1000),
    },
    data<number>(),
    { once: true, perDay: 100 },
  ),
  'POST /Publish/RemovePublish': endpoint({ id: integer() }, data()),

  /** Topics whose name contains `hashtagString`: an equal name first, then the most discussed. */
  'POST /Publish/ListHashtag': endpoint(
    { ...paging, hashtagString: optionalText(200), id },
    data<{ HashtagEntityList: HashtagEntity[]; TotalRows: number }>(),
  ),
  /** Yields the id, also when the topic exists already. */
  'POST /Publish/AddHashtag': endpoint(
    {
      hashtagString: v.pipe(
        filledText(200, '请输入话题名称'),
        v.maxLength(MAX_TOPIC_LENGTH, `话题名称最多${MAX_TOPIC_LENGTH}个字`),
        v.regex(/^[^#@\s]+$/, '话题名称不能包含空格、#或@'),
      ),
    },
    data<number>(),
    { perDay: 500 },
  ),
  /** Counts one view of a topic. */
  'POST /Publish/AddViewCount': endpoint({ id: integer() }, data()),
}
