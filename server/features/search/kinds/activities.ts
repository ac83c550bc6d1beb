/*
 * Finds public activities whose title, description, organizer or location contains the keyword,
 * and maps them to search records. One query fetches both the page and the total, which matchesOf
 * turns into the finder's result.
 */
import { and, desc, gte, or } from 'drizzle-orm'
import type { ActivitySearchRecord } from '@contract/search'
import { localTime } from '../../../kernel/clock'
import { contains, db } from '../../../kernel/database'
import { isPublic, listedColumns, popularity, statusOf } from '../../activities/records'
import { activities } from '../../activities/tables'
import { matchesOf, totalMatches, type Finder } from '../query'

const APPROVED = 1
/**
 * A status that isn't listed here falls back to APPROVED when the record is built.
 */
const statusCodes: Record<string, number> = { Ongoing: 2, Finished: 3, Cancelled: 5 }

export const findActivities: Finder<ActivitySearchRecord> = ({ keyword, since, isNewestFirst, limit, offset }) => {
  const { title, description, organizer, location, createdAt } = activities
  const matches = [title, description, organizer, location].map((column) => contains(column, keyword))
  // Unless the newest are wanted, matches in the title come before those in other columns, then
  // popularity decides; the creation time breaks ties in that case and is the whole order
  // otherwise.
  const rows = db
    .select({ activity: listedColumns, total: totalMatches })
    .from(activities)
    .where(and(isPublic, or(...matches), gte(createdAt, since)))
    .orderBy(...(isNewestFirst ? [] : [desc(contains(title, keyword)), desc(popularity)]), desc(createdAt))
    .limit(limit)
    .offset(offset)
    .all()

  return matchesOf(rows, ({ activity }) => ({
    Id: activity.id,
    Title: activity.title,
    Summary: activity.description,
    CoverImg: activity.coverImg,
    StartTime: localTime(activity.startTime),
    Organizer: activity.organizer,
    Location: activity.location,
    Status: statusCodes[statusOf(activity)] ?? APPROVED,
  }))
}
