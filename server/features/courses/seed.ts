/*
 * Fills the course tables, the banners and the reactions to courses with demo data. Every row is
 * derived from the catalogue: its order gives the ids, and its play counts and ages decide how
 * many purchases and reactions there are and when they happened. All rows are built in memory
 * first and inserted at the end. Times are counted back from the current clock, so the data looks
 * recent whenever the seed runs.
 */
import { ReviewState } from '@contract/courses'
import { DAY, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { artworkPath, type ArtworkSubject } from '../../media/pictures/artwork'
import { lessonVideos } from '../../media/seedVideos'
import { otherStudents, STUDENT } from '../account/demoAccounts'
import { comments, likes, shares } from '../posts/tables'
import { catalogue } from './catalogue'
import { banners, coursePrices, coursePurchases, courses, lessons } from './tables'

/**
 * The ids used here and in STUDENTS_COURSE are places in the catalogue, counted from 1. Reordering
 * the catalogue makes them point to other courses.
 */
const coursePage = (id: number) => `/pages/courseDetails/courseDetails?collectionId=${id}`

const bannerRows: [
  placement: number,
  ArtworkSubject,
  variant: number,
  title: string,
  subtitle: string,
  source: string,
][] = [
  [1, 'dusk', 0, '艺考冲刺季', '视唱练耳，每天十分钟', coursePage(2)],
  [1, 'stage', 3, '名师在这里', '找到适合你的专业老师', '/pages/teacherList/teacherList'],
  [1, 'dusk', 6, '听见千年', '从编钟到交响乐', '/page_tools/musicDictionary_manage/history/history'],
  [2, 'keys', 6, '即兴伴奏入门', '前两课免费试看', coursePage(1)],
  [2, 'dusk', 2, '渔舟唱晚', '古筝名曲逐段精讲', coursePage(5)],
]

/** The demo student owns this course and no other. */
const STUDENTS_COURSE = 6

/** Reactions are spread over the last days, so that a teacher's charts show them. */
const REACTION_DAYS = 6

const reviews = [
  '讲得很清楚，跟着练了一周，明显顺多了。',
  '慢速示范太有用了，终于知道自己错在哪里。',
  '每课不长，课间就能看完一节，已经推荐给同学。',
  '老师，考前一个月每天练多久比较合适？',
  '第二遍看又有新的收获，期待更新。',
]

/**
 * Rounded because the product of a decimal fraction is seldom exact: 19.9 * 100 gives
 * 1989.9999999999998, which has to become 1990.
 */
const cents = (yuan: number) => Math.round(yuan * 100)

export default function seed() {
  // An entry without a state counts as published. The purchases below find a course at index `id -
  // 1`, so ids must follow the order without gaps.
  const entries = catalogue.map(({ state = ReviewState.published, ...course }, place) => ({
    ...course,
    state,
    id: place + 1,
    cover: artworkPath(course.subject, place + 1, 640, 400),
    createdAt: now() - course.daysOld * DAY,
  }))

  const courseRows = entries.map((entry) => ({
    ...entry,
    isCollection: !!entry.lessons,
    publishedAt: entry.state === ReviewState.published ? entry.createdAt : null,
    updatedAt: entry.createdAt,
  }))

  // The titles are one string split at spaces, so no title can contain a space. A course without
  // lessons gets a single one, named after itself.
  const lessonRows = entries.flatMap((entry) =>
    (entry.lessons?.split(' ') ?? [entry.title]).map((title, place) => {
      // Starts at a different video for each course and wraps round at the end of the list: the
      // second lesson of course 3 takes index 2 + 1 = 3, if there are that many.
      const { address, seconds } = lessonVideos[(entry.id - 1 + place) % lessonVideos.length]!
      const cover = place ? artworkPath(entry.subject, entry.id + place, 640, 400) : entry.cover
      return {
        courseId: entry.id,
        position: place + 1,
        title,
        cover,
        video: address,
        seconds,
        createdAt: entry.createdAt,
      }
    }),
  )

  const priceRows = entries.flatMap(({ id, price, preview }) =>
    price
      ? {
          courseId: id,
          totalCents: cents(price[0]),
          chargedCents: cents(price[1]),
          isTrialAllowed: !!preview,
          trialType: preview?.[0] ?? 1,
          trialValue: String(preview?.[1] ?? ''),
        }
      : [],
  )

  const purchaseRows = priceRows.flatMap(({ courseId, chargedCents }) => {
    const { plays, createdAt } = entries[courseId - 1]!
    // With 12,000 plays, course 4 gets ceil(2.4) = 3 buyers, starting from index 4 % 3 = 1. The
    // slice yields fewer when the students run out.
    const buyers = otherStudents.slice(courseId % 3, (courseId % 3) + Math.ceil(plays / 5000)).map((b) => b.userCode)
    if (courseId === STUDENTS_COURSE) buyers.push(STUDENT)
    // Spreads the purchases evenly between creation and now, touching neither end: three buyers of
    // an eight-day-old course bought it after two, four and six days.
    const gap = (now() - createdAt) / (buyers.length + 1)
    return buyers.map((buyer, place) => ({
      courseId,
      buyer,
      cents: chargedCents,
      createdAt: Math.round(createdAt + (place + 1) * gap),
    }))
  })

  const reactions = entries.flatMap(({ id, author, plays, daysOld }) => {
    // Capped at the number of students, so that nobody reacts twice to the same course.
    const count = Math.min(otherStudents.length, Math.floor(plays / 2000))
    const gap = (Math.min(daysOld, REACTION_DAYS) * DAY) / (count + 1)
    // Oldest first. Five reactions to a ten-day-old course lie one day apart, from five days ago
    // to yesterday. The newest ones, as many as there are sample reviews, carry a text; older ones
    // stay empty and are left out of the comments.
    return Array.from({ length: count }, (_, place) => ({
      workType: 'course' as const,
      workId: id,
      userCode: otherStudents[(id + place) % otherStudents.length]!.userCode,
      createdAt: Math.round(now() - (count - place) * gap),
      answeredUser: author,
      content: count - place <= reviews.length ? reviews[(id + place) % reviews.length]! : '',
      mentions: [],
    }))
  })

  db.insert(shares)
    .values(reactions.filter((_, place) => place % 2))
    .run()
  db.insert(likes).values(reactions).run()
  db.insert(comments)
    .values(reactions.filter(({ content }) => content))
    .run()
  // Courses come before lessons, prices and purchases, whose `courseId` refers to them.
  db.insert(courses).values(courseRows).run()
  db.insert(lessons).values(lessonRows).run()
  db.insert(coursePrices).values(priceRows).run()
  db.insert(coursePurchases).values(purchaseRows).run()
  db.insert(banners)
    .values(
      bannerRows.map(([placement, subject, variant, title, subtitle, source]) => ({
        placement,
        cover: artworkPath(subject, variant, 800, 360),
        title,
        subtitle,
        source,
      })),
    )
    .run()
}
