/*
 * Answers the activity requests of the contract: lists, details, sign-up, check-in, uploads,
 * submission and article import. List handlers turn their fields into conditions and an order, and
 * `listActivities` queries the shortened columns and maps rows with `recordOf`. Handlers that
 * change a registration or add an activity pass the fields and the caller's `userCode` on to
 * functions that do the checking and writing.
 */
import { and, asc, desc, eq, gt, gte, lte, type SQL } from 'drizzle-orm'
import contract, { type SubDirectory } from '@contract/activities'
import { MAX_PICTURE_BYTES } from '@contract/uploads'
import { now } from '../../kernel/clock'
import { countRows, db, writeIfPossible } from '../../kernel/database'
import { file, implement, offsetOf, ok, refuse } from '../../kernel/endpoint'
import { keepFile } from '../../kernel/uploads'
import { fetchArticle, sampleArticle } from './articles'
import { cancelSignUp, checkIn, signUp } from './attendance'
import { categoryNames } from './categories'
import { submitActivity } from './publishing'
import { listedActivity, detailOf, isPublic, popularity, recordOf, visibleActivity } from './records'
import { activities, activityRegistrations as registrations } from './tables'

const isApproved = eq(activities.state, 'Approved')
/**
 * A function, unlike `isApproved`, because the clock has to be read for each query; a constant
 * would freeze the moment the module loaded.
 */
const hasNotEnded = () => gt(activities.endTime, now())

/**
 * Pending and Rejected show viewers their own activities only, while the rest ignore who is
 * asking. Approved here means not yet begun: an approved activity moves to Ongoing at its start
 * time and to Finished at its end time, so the three do not overlap.
 */
const statusFilters = {
  Pending: (viewer: string) => and(eq(activities.state, 'Pending'), eq(activities.publisher, viewer)),
  Rejected: (viewer: string) => and(eq(activities.state, 'Rejected'), eq(activities.publisher, viewer)),
  Approved: () => and(isApproved, gt(activities.startTime, now()), hasNotEnded()),
  Ongoing: () => and(isApproved, lte(activities.startTime, now()), hasNotEnded()),
  Finished: () => and(isApproved, lte(activities.endTime, now())),
  Cancelled: () => eq(activities.state, 'Cancelled'),
}

const sortKeys = { StartTime: activities.startTime, CreateTime: activities.createdAt, Popularity: popularity }

const pictureDirectories: SubDirectory[] = ['activity-covers', 'activity-content']

/**
 * Undefined conditions are dropped by `and`, so callers can pass optional filters as they are. The
 * id breaks ties in the main order; without it, rows with equal keys could repeat or go missing
 * between pages.
 */
const listActivities = (conditions: (SQL | undefined)[], order: SQL, size: number, page = 1) =>
  db
    .select(listedActivity)
    .from(activities)
    .where(and(...conditions))
    .orderBy(order, desc(activities.id))
    .limit(size)
    .offset(offsetOf(page, size))
    .all()
    .map(recordOf)

/**
 * Counts cancelled and finished activities too, as `isPublic` looks at the state alone.
 */
const countInCategory = (id: number) => countRows(activities, and(isPublic, eq(activities.categoryId, id)))

export default implement(contract, {
  'GET /api/HuoDong/categories': () =>
    ok(
      [...categoryNames].map(([id, name], sortOrder) => ({
        id,
        name,
        description: null,
        icon: null,
        sortOrder,
        activityCount: countInCategory(id),
      })),
    ),

  'GET /api/HuoDong/public': ({ fields, user }) => {
    const { Status, CategoryId, StartTimeFrom, StartTimeTo, SortBy = 'StartTime', sortDesc } = fields
    const isLatest = fields.sort === 'latest'
    // An explicit `Status` wins over `sort`. Without one, the latest list holds approved
    // activities only, while the default list includes cancelled ones as well.
    const conditions = [
      Status ? statusFilters[Status](user.userCode) : isLatest ? isApproved : isPublic,
      CategoryId === undefined ? undefined : eq(activities.categoryId, CategoryId),
      StartTimeFrom === undefined ? undefined : gte(activities.startTime, StartTimeFrom),
      StartTimeTo === undefined ? undefined : lte(activities.startTime, StartTimeTo),
    ]
    // For the latest list, `SortBy` and `sortDesc` have no effect.
    const order = isLatest ? desc(activities.createdAt) : (sortDesc ? desc : asc)(sortKeys[SortBy])
    return ok({
      items: listActivities(conditions, order, fields.PageSize ?? fields.pageSize, fields.Page ?? fields.page),
    })
  },

  'GET /api/HuoDong/recommend': ({ fields }) =>
    ok(
      listActivities(
        [isApproved, hasNotEnded(), gte(activities.enrollmentEndTime, now())],
        asc(activities.enrollmentEndTime),
        fields.count,
      ),
    ),

  'GET /api/HuoDong/popular': ({ fields }) =>
    ok(listActivities([isApproved, hasNotEnded()], desc(popularity), fields.count)),

  'GET /api/HuoDong/upcoming': ({ fields }) =>
    ok(listActivities([statusFilters.Approved()], asc(activities.startTime), fields.count)),

  'GET /api/HuoDong/registrations': ({ fields: { page, pageSize, timeFilter }, user }) => {
    // `id` and `status` come from the registration, so an item's outer id is not the activity's;
    // that one is inside `activity`.
    const rows = db
      .select({ ...listedActivity, id: registrations.id, status: registrations.status })
      .from(registrations)
      .innerJoin(activities, eq(activities.id, registrations.activityId))
      .where(and(eq(registrations.userCode, user.userCode), timeFilter === 'ongoing' ? hasNotEnded() : undefined))
      .orderBy(activities.startTime, activities.id)
      .limit(pageSize)
      .offset(offsetOf(page, pageSize))
      .all()
    return ok({
      items: rows.map(({ id, status, ...counted }) => {
        // Absent is worked out on reading and is not a stored status. An activity without check-in
        // gets Infinity as its closing time, so its registrations cannot become Absent.
        const hasMissedCheckIn = status === 'Registered' && now() > (counted.activity.checkIn?.closesAt ?? Infinity)
        return { id, status: hasMissedCheckIn ? 'Absent' : status, activity: recordOf(counted) }
      }),
    })
  },

  'GET /api/HuoDong/:id/1': async ({ fields: { id }, user: { userCode } }) => {
    const counted = visibleActivity(id, userCode)
    // The reply is built from `counted` as read before the update, so its popularity leaves out
    // the present view.
    const views = counted.activity.views + 1
    writeIfPossible(() => db.update(activities).set({ views }).where(eq(activities.id, id)).run())
    return detailOf(counted, userCode)
  },

  'POST /api/HuoDong/:id/register': ({ fields: { id, isDelete }, user }) => {
    if (isDelete) cancelSignUp(id, user.userCode)
    else signUp(id, user.userCode)
    return ok()
  },

  'POST /api/HuoDong/:id/check-in': ({ fields: { id, checkInCode, ...position }, user }) => {
    // `position` is whatever remains of the fields after the id and code, namely the coordinates
    // that `checkIn` measures from.
    checkIn(id, user.userCode, checkInCode, position)
    return ok()
  },

  'POST /api/HuoDong/upload': ({ fields: { subDirectory }, files: [upload], user }) => {
    // Only the two picture directories turn videos away; any other value accepts both kinds.
    const takesVideos = !pictureDirectories.includes(subDirectory)
    const isPicture = upload?.type.startsWith('image/')
    if (!upload || !(isPicture || (takesVideos && upload.type.startsWith('video/'))))
      refuse(takesVideos ? '请选择图片或视频文件' : '请选择图片文件', 202)
    // This limit covers pictures only; a video passes here whatever its size.
    if (isPicture && upload.size > MAX_PICTURE_BYTES) refuse('图片不能超过30MB', 202)
    return ok({ path: keepFile(upload, user.userCode) })
  },

  'POST /api/HuoDong/submit': ({ fields, user }) => ok({ id: submitActivity(fields, user.userCode) }),

  'POST /api/HuoDong/article': async ({ fields, request }) => ok(await fetchArticle(fields.url, request.host)),

  'GET /standIn/articles/sample': () => file('text/html; charset=utf-8', sampleArticle),
})
