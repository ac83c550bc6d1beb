import * as v from 'valibot'
import { data, endpoint } from '../endpoint'
import { integer, text } from '../fields'

/** The five dimensions that add up to the index, and four more that only inform. */
export type TeacherIndexScores = Record<
  | 'PlayScore'
  | 'LikeScore'
  | 'InteractionUserCount'
  | 'ActiveScore'
  | 'UploadScore'
  | 'CommentScore'
  | 'ShareScore'
  | 'CompleteRateScore'
  | 'RetentionScore'
  | 'DailyIndex',
  number | string
>

export interface CreatorStatsSummary {
  /** `historical` includes today. */
  plays: { historical: number; dailyNew: number }
  comments: { historical: number; dailyNew: number }
  likes: { beforeToday: number; todayNew: number }
  followers: { beforeToday: number; todayNew: number }
  /** The change of each score since yesterday in per cent, then the current scores. */
  record: TeacherIndexScores[]
  sameLevelAvg: TeacherIndexScores
  updateDate: string
  willUpdateDate: string
}

interface IndexTrendPoint {
  date: string
  number: number | string
}

export interface IndexTrend {
  trendData: IndexTrendPoint[]
  lastMonthAvgIndex: number | string
}

export interface OverviewDay {
  Date: string
  PlayCount: number
  CommentCount: number
  LikeCount: number
  ShareCount: number
}

export interface CreatorDataOverview {
  totalStatistics: { playCount: number; commentCount: number; likeCount: number; shareCount: number }
  dailyData: OverviewDay[]
}

export interface IndicatorDay {
  Date: string
  ValidPlayCount: number
  ActiveUsersCount: number
  AveragePlayTime: number
  LikeRate: number
  CompletionRate: number
  ReplayRate: number
}

/** Rates are in per cent; a change is against the period of the same length before. */
export interface IndicatorDetails {
  validPlayCount: number
  validPlayChangeRate: number
  activeUsersCount: number
  activeUsersChangeRate: number
  /** Seconds for each viewer. */
  averagePlayTime: number
  totalPlayTimeChangeRate: number
  completionRate: number
  completePlayChangeRate: number
  replayRate: number
  replayCountChangeRate: number
  dailyData: IndicatorDay[]
}

/** Local dates, both included. */
export interface DateRange {
  startDate: string
  endDate: string
}

const date = v.pipe(text(10), v.isoDate('日期不正确'))
const range = { startDate: date, endDate: date }

export default {
  'POST /openPlatformController/GetUserStatsSummary': endpoint({}, data<CreatorStatsSummary>()),
  'POST /openPlatformController/GetNumberDataInfo': endpoint(range, data<IndexTrend>()),
  'GET /openPlatformController/GetDatalargeCapitalization': endpoint(range, data<CreatorDataOverview>()),
  'GET /openPlatformController/GetStatistics': endpoint(range, data<IndicatorDetails>()),
  /** Only for the course's author. */
  'GET /openPlatformController/GetCourseStatistics': endpoint(
    { courseID: integer(), ...range },
    data<IndicatorDetails>(),
  ),
}
