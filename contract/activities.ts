import * as v from 'valibot'
import { MAX_ACTIVITY_TEXT } from './activities/limits'
import { body, data, endpoint, publicFile } from './endpoint'
import { decimal, integer, list, oneOf, optional, optionalText, pageNumber, pageSize, text } from './fields'
import { MAX_VIDEO_BYTES } from './uploads'

export interface ActivityCategory {
  id: number
  name: string
  description: string | null
  icon: string | null
  sortOrder: number
  activityCount: number
}

export type ActivityStatus =
  | 'Enrolling'
  | 'Upcoming'
  | 'Ongoing'
  | 'Finished'
  | 'Cancelled'
  // The publisher alone sees these.
  | 'Draft'
  | 'Pending'
  | 'Rejected'

type RegistrationStatus = 'Registered' | 'Attended' | 'Cancelled' | 'Absent'

/** Times are ISO 8601; those named `…String` are local "YYYY-MM-DD HH:mm". */
export interface ActivityRecord {
  id: number
  title: string
  description: string
  coverImg: string
  location: string
  organizer: string
  categoryId: number | null
  categoryName: string | null
  startTime: string
  endTime: string
  enrollmentEndTime: string
  startTimeString: string
  endTimeString: string
  enrollmentEndTimeString: string
  /** 0 is no limit. */
  maxEnrollment: number
  enrollCount: number
  popularity: number
  status: ActivityStatus
}

export interface ActivityDetailRecord extends ActivityRecord {
  /** Markup as its author sent it. */
  content: string
  /** The viewer's. */
  registrationStatus: RegistrationStatus | null
  /** The code and the times of the check-in are null without one. */
  requireCheckIn: boolean
  checkInCode: string | null
  checkInStartTimeString: string | null
  checkInEndTimeString: string | null
  /** Whether one must be near, and within how many metres. */
  hasGeoCheckIn: boolean
  checkInRadius: number
}

export interface ActivityRegistration {
  id: number
  status: RegistrationStatus
  activity: ActivityRecord
}

export interface ActivityAttachment {
  name: string
  path: string
  size: number
  type: 'image' | 'video'
}

const subDirectory = oneOf('general', 'media', 'activity-covers', 'activity-files', 'activity-content')
export type SubDirectory = v.InferOutput<typeof subDirectory>

const time = v.pipe(
  text(32),
  v.regex(/^\d{4}-\d\d-\d\d[ T]\d\d:\d\d/, '时间格式不正确'),
  v.transform((value) => new Date(value.replace(' ', 'T')).getTime()),
  v.number('时间格式不正确'),
)
/** The app puts its file host in front, so anything else could name another host. */
const filePath = v.pipe(text(256), v.regex(/^\/[\w./-]+$/, '文件地址不正确'))
const flag = v.pipe(
  v.nullish(v.union([v.boolean(), oneOf('true', 'false')]), false),
  v.transform((value) => String(value) === 'true'),
)
const tooLong = (what: string) => `${what}不能超过${MAX_ACTIVITY_TEXT}字`
const shortText = (what: string) => optionalText(MAX_ACTIVITY_TEXT, tooLong(what))
const wholeNumber = (max: number, outOfRange: string) => v.message(integer(0, max), outOfRange)
/** In GCJ-02; both 0 for "unknown". */
const position = { latitude: v.nullish(decimal(-90, 90), 0), longitude: v.nullish(decimal(-180, 180), 0) }
const id = integer()
const showcase = endpoint({ count: pageSize(3, 20) }, data<ActivityRecord[]>())

export default {
  'GET /api/HuoDong/categories': endpoint({}, data<ActivityCategory[]>()),
  /** Activities under review or refused are listed for their publisher only, and only when `Status` asks for them. */
  'GET /api/HuoDong/public': endpoint(
    {
      Page: optional(integer(1, 100_000)),
      PageSize: optional(integer(1, 100)),
      page: pageNumber,
      pageSize: pageSize(),
      sort: optional(oneOf('latest')),
      SortBy: optional(oneOf('StartTime', 'CreateTime', 'Popularity')),
      sortDesc: flag,
      CategoryId: optional(integer()),
      Status: optional(oneOf('Pending', 'Approved', 'Ongoing', 'Finished', 'Rejected', 'Cancelled')),
      timeRange: optionalText(),
      StartTimeFrom: optional(time),
      StartTimeTo: optional(time),
    },
    data<{ items: ActivityRecord[] }>(),
  ),
  'GET /api/HuoDong/recommend': showcase,
  'GET /api/HuoDong/popular': showcase,
  'GET /api/HuoDong/upcoming': showcase,
  /** "ongoing" leaves out the activities that have ended. */
  'GET /api/HuoDong/registrations': endpoint(
    { page: pageNumber, pageSize: pageSize(), timeFilter: optional(oneOf('all', 'ongoing')) },
    data<{ items: ActivityRegistration[] }>(),
  ),
  'GET /api/HuoDong/:id/1': endpoint({ id }, body<ActivityDetailRecord>()),
  'POST /api/HuoDong/:id/register': endpoint({ id, isDelete: flag }, data()),
  'POST /api/HuoDong/:id/check-in': endpoint({ id, checkInCode: optionalText(), ...position }, data()),
  'POST /api/HuoDong/upload': endpoint({ subDirectory: v.nullish(subDirectory, 'general') }, data<{ path: string }>(), {
    upload: true,
    maxBytes: MAX_VIDEO_BYTES,
  }),
  /** `status` 0 saves a draft. */
  'POST /api/HuoDong/submit': endpoint(
    {
      title: shortText('活动标题'),
      categoryId: optional(integer()),
      startTime: time,
      endTime: time,
      enrollmentEndTime: time,
      location: shortText('活动地点'),
      ...position,
      maxEnrollment: wholeNumber(1_000_000, '活动人数应在0到1000000之间'),
      organizer: shortText('主办方'),
      description: optionalText(50_000, '活动简介太长'),
      content: optionalText(400_000, '活动详情太长'),
      coverImg: optional(filePath),
      tags: v.nullish(list(text(MAX_ACTIVITY_TEXT, tooLong('标签')), 200), []),
      visibility: oneOf('Public', '2'),
      files: v.nullish(
        list(v.object({ name: text(), path: filePath, size: integer(), type: oneOf('image', 'video') }), 200),
        [],
      ),
      status: optional(oneOf('0')),
      requireCheckIn: flag,
      /** Ignored: every activity is reviewed. */
      autoApprove: flag,
      checkInStartTime: optional(time),
      checkInEndTime: optional(time),
      checkInRadius: v.nullish(wholeNumber(1_000_000, '签到范围不正确'), 0),
    },
    data<{ id: number }>(),
    { once: true, perDay: 50, maxBytes: 1.5 * 1024 ** 2 },
  ),
  /** Yields the page at an address of the article host, which browsers may not read themselves. */
  'POST /api/HuoDong/article': endpoint({ url: text(2048) }, data<string>()),
  'GET /standIn/articles/sample': publicFile({}),
}
