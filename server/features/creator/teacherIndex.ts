/*
 * Turns a creator's daily activity into scores and one daily index, then serves today's scores
 * next to yesterday's and to the average of creators on the same level, or the index as a trend
 * over a date range. Both exports go through `dailyScores`, which sums a sliding window of
 * activity for each day and passes the sum to `scoresOf`. The comparison across creators rests on
 * one shared cache, keyed by date and emptied on reset.
 */
import type { DateRange, IndexTrend, TeacherIndexScores } from '@contract/creator/statistics'
import { onReset } from '../../kernel/reset'
import { localDate } from '../points/dates'
import { addDays, dailyActivity, sumActivity, type Activity } from './activity'
import { allCreators } from './creators'
import { changeRate, rate, ratio } from './rates'

/** A day's index rests on this many days before it. */
const WINDOW_DAYS = 14
const MONTH_DAYS = 30
const MAX_SCORE = 200
/** The indexes at which the second and third level begin. */
const LEVEL_STARTS = [400, 800]

type Scores = Record<keyof TeacherIndexScores, number>

/** Rises ever more slowly towards `MAX_SCORE`, and is half of it at `half`. */
const score = (amount: number, half: number) => ratio(MAX_SCORE * amount, amount + half)

/**
 * Only the five `dimensions` are added up into `DailyIndex`, so it can't exceed 5 * 200 = 1000;
 * the other four values are reported beside it. 5000 plays, for example, give a `PlayScore` of
 * 100.
 */
function scoresOf(activity: Activity): Scores {
  const { plays, likes, fans, comments, shares, orders, visits, uploads, completions, replays } = activity
  const dimensions = {
    PlayScore: score(plays, 5000),
    LikeScore: score(likes + 10 * fans, 80),
    InteractionUserCount: score(comments + shares + 10 * orders, 50),
    ActiveScore: score(visits, 5),
    UploadScore: score(uploads, 5),
  }
  return {
    ...dimensions,
    CommentScore: score(comments, 20),
    ShareScore: score(shares, 10),
    CompleteRateScore: rate(completions, plays),
    RetentionScore: rate(replays, plays),
    DailyIndex: Math.round(Object.values(dimensions).reduce((sum, value) => sum + value)),
  }
}

/**
 * After the slice, the date at `place` stands at `place + 14` in `days`, so its window ends the
 * day before and its own activity doesn't count. This needs one row per day, oldest first and
 * without gaps.
 */
function dailyScores(author: string, { startDate, endDate }: DateRange) {
  const days = dailyActivity({ author, withPosts: true }, { startDate: addDays(startDate, -WINDOW_DAYS), endDate })
  return days
    .slice(WINDOW_DAYS)
    .map(({ date }, place) => ({ date, scores: scoresOf(sumActivity(days.slice(place, place + WINDOW_DAYS))) }))
}

const mapScores = (scores: Scores, valueOf: (name: keyof Scores) => number) =>
  Object.fromEntries(Object.keys(scores).map((name) => [name, valueOf(name as keyof Scores)])) as Scores

const average = (values: number[]) =>
  ratio(
    values.reduce((sum, value) => sum + value, 0),
    values.length,
  )

/**
 * Levels count from 0: an index of 399 gives 0, 400 gives 1 and 800 gives 2.
 */
const levelOf = ({ DailyIndex }: Scores) => LEVEL_STARTS.filter((start) => DailyIndex >= start).length

let computed: { date: string; scores: Scores[] } | undefined
onReset(() => (computed = undefined))

/** Computed once a day. */
function scoresOfAllCreators(date: string) {
  if (computed?.date !== date) {
    const day = { startDate: date, endDate: date }
    computed = { date, scores: allCreators().map(({ userCode }) => dailyScores(userCode, day)[0]!.scores) }
  }
  return computed.scores
}

export function teacherIndexOf(author: string) {
  const today = localDate()
  const days = dailyScores(author, { startDate: addDays(today, -1), endDate: today })
  const [former, current] = [days[0]!.scores, days[1]!.scores]
  const peers = scoresOfAllCreators(today).filter((scores) => levelOf(scores) === levelOf(current))
  // `record` holds the change rates first and the scores second.
  return {
    record: [mapScores(current, (name) => changeRate(current[name], former[name])), current],
    sameLevelAvg: mapScores(current, (name) => average(peers.map((scores) => scores[name]))),
    updateDate: today,
    willUpdateDate: addDays(today, 1),
  }
}

/** From the first day with an index until today at the latest. */
function indexPoints(author: string, range: DateRange) {
  const today = localDate()
  const points = dailyScores(author, range)
    .filter(({ date }) => date <= today)
    .map(({ date, scores }) => ({ date, number: scores.DailyIndex }))
  // Only the zeros at the start are dropped: 0, 0, 12, 0, 15 becomes 12, 0, 15.
  const first = points.findIndex(({ number }) => number > 0)
  return first < 0 ? [] : points.slice(first)
}

export function indexTrendOf(author: string, range: DateRange): IndexTrend {
  const today = localDate()
  // Today is one of the 30 days, hence 29 days back. The average covers only the points that
  // `indexPoints` keeps, so a newcomer's may rest on fewer days.
  const month = indexPoints(author, { startDate: addDays(today, 1 - MONTH_DAYS), endDate: today })
  return { trendData: indexPoints(author, range), lastMonthAvgIndex: average(month.map(({ number }) => number)) }
}
