/*
 * Fills the database with demo activities and registrations, placed relative to the moment it runs
 * so that past, running and coming ones are all present. `activityOf` completes each entry with
 * derived times, pictures and a publisher, and `seed` inserts those rows before the registrations
 * that refer to them. Both derive an activity's id from its position in the list, so reordering
 * entries changes ids and pictures together.
 */
import { DAY, HOUR, now, startOfDay } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { artworkPath } from '../../media/pictures/artwork'
import { otherStudents, otherTeachers, STUDENT, TEACHER } from '../account/demoAccounts'
import type { Activity } from './records'
import { activities, activityRegistrations } from './tables'

/**
 * Columns given in an entry override what `activityOf` derives, except `enrollmentEndTime`. The
 * fields added here steer the derivation.
 */
interface SeedActivity extends Partial<Activity> {
  title: string
  description: string
  location: string
  organizer: string
  /**
   * 0 means no limit. An entry whose `others` equals this, like the 6 of 6 in the violin class, is
   * full from the start.
   */
  maxEnrollment: number
  picture: Parameters<typeof artworkPath>[0]
  /** Days from today and the hour; without it the activity began an hour ago and lasts a week. */
  starts?: [day: number, hour: number]
  /** How many others have signed up. */
  others: number
  /**
   * Puts the deadline an hour in the past, so an activity still ahead shows as Upcoming instead of
   * Enrolling.
   */
  isSignUpClosed?: true
  /** The demo student's registration. */
  own?: 'Registered' | 'Attended'
}

const concertHall = { location: '江城音乐厅', organizer: '江城青年爱乐乐团', latitude: 30.5566, longitude: 114.2592 }
const gallery = { location: '江城美术馆', organizer: '江城美术馆公教部', latitude: 30.5801, longitude: 114.2937 }
/**
 * Without coordinates the columns keep their default of 0, so check-in here does not test the
 * distance, although `activityOf` sets a radius.
 */
const college = { location: '江城艺术学院报告厅', organizer: '江城艺术学院' }
const studio = { location: 'Tolvar艺术中心排练厅', organizer: 'Tolvar艺术' }

/** Their ids count from 1. */
const seedActivities: SeedActivity[] = [
  {
    title: '青年钢琴家专场音乐会',
    description: '从巴赫到拉赫玛尼诺夫，四位青年演奏家带来各自的考学曲目，演后可与他们交流。',
    picture: 'keys',
    categoryId: 11,
    ...concertHall,
    starts: [3, 19],
    others: 11,
    maxEnrollment: 30,
    views: 860,
  },
  {
    title: '艺考志愿填报公开课',
    description: '招生老师讲解统考与校考的区别、综合分的算法，并现场答疑。',
    picture: 'score',
    categoryId: 1,
    ...college,
    starts: [5, 14],
    others: 9,
    own: 'Registered',
    maxEnrollment: 60,
    views: 540,
  },
  {
    title: '水墨新境·师生作品展',
    description: '八十余幅山水与花鸟新作，每天下午有作者导览。',
    picture: 'ink',
    categoryId: 7,
    ...gallery,
    others: 13,
    own: 'Registered',
    maxEnrollment: 0,
    views: 1020,
  },
  {
    title: '视唱练耳七天打卡营',
    description: '每天二十分钟，从音程听辨练到两声部听写，老师在线点评。',
    picture: 'choir',
    categoryId: 8,
    location: '线上直播',
    organizer: 'Tolvar艺术',
    others: 8,
    own: 'Registered',
    maxEnrollment: 40,
    views: 410,
  },
  {
    title: '小提琴大师课',
    description: '小班授课，每人二十分钟，请自备一首协奏曲的第一乐章。',
    picture: 'violin',
    categoryId: 8,
    ...studio,
    starts: [7, 10],
    others: 6,
    maxEnrollment: 6,
    views: 690,
  },
  {
    title: '国乐之夜：琵琶与二胡',
    description: '《十面埋伏》《二泉映月》与三首新作，边演边讲。',
    picture: 'pipa',
    categoryId: 11,
    ...concertHall,
    starts: [1, 19],
    others: 12,
    maxEnrollment: 20,
    isSignUpClosed: true,
    views: 380,
  },
  {
    title: '周末湖畔写生',
    description: '带上画具，跟老师画一下午的水与树，傍晚集体讲评。',
    picture: 'landscape',
    categoryId: 5,
    location: '东湖绿道南门',
    organizer: '青禾画社',
    starts: [4, 13],
    others: 5,
    maxEnrollment: 15,
    checkIn: null,
    views: 260,
  },
  {
    title: '戏曲脸谱体验日',
    description: '认识生旦净丑，亲手勾一张脸谱带回家。',
    picture: 'masks',
    categoryId: 2,
    ...gallery,
    starts: [16, 9],
    others: 3,
    maxEnrollment: 24,
    views: 150,
  },
  {
    title: '古琴雅集',
    description: '听琴、识谱、试弹，零基础也能参加。',
    picture: 'qin',
    categoryId: 2,
    ...studio,
    starts: [-9, 15],
    others: 10,
    own: 'Attended',
    maxEnrollment: 16,
    views: 470,
  },
  {
    title: '街头打击乐快闪',
    description: '因天气原因取消，新的时间另行通知。',
    picture: 'drum',
    categoryId: 9,
    location: '江滩广场',
    organizer: '鼓动青年',
    starts: [2, 16],
    others: 4,
    maxEnrollment: 30,
    state: 'Cancelled',
    views: 90,
  },
  {
    title: '舞蹈剧目观摩课',
    description: '观摩两支获奖剧目的排练，了解考场上的表现要点。',
    picture: 'stage',
    categoryId: 8,
    ...studio,
    starts: [20, 14],
    others: 0,
    maxEnrollment: 20,
    state: 'Pending',
    publisher: TEACHER,
  },
  {
    title: '二手画材交换市集',
    description: '把闲置的画材带来，换走你需要的。',
    picture: 'stillLife',
    categoryId: 10,
    ...college,
    starts: [12, 10],
    others: 0,
    maxEnrollment: 50,
    state: 'Rejected',
    publisher: STUDENT,
  },
]

/**
 * The offset of 40 gives this picture another number than the cover, which uses 20: activity 1
 * gets 41 and 21.
 */
const contentOf = ({ description, picture }: SeedActivity, id: number) =>
  `<p>${description}</p><img src="${artworkPath(picture, id + 40, 1200, 700)}" alt="活动图片"><h2>参加须知</h2>` +
  '<ul><li>活动免费，名额有限，报满即止。</li><li>请提前十分钟到场，并将手机调至静音。</li>' +
  '<li>如不能参加，请<strong>在报名截止前取消报名</strong>，把机会留给别人。</li></ul>'

/**
 * For `starts: [3, 19]` the activity begins at 19:00 three days from today and ends at 21:00.
 * Without `starts` it began an hour ago, so check-in has been open for two hours and both it and
 * sign-up last until the end, seven days after the start.
 */
function activityOf(entry: SeedActivity, index: number) {
  const id = index + 1
  const { starts, picture } = entry
  const startTime = starts ? startOfDay() + starts[0] * DAY + starts[1] * HOUR : now() - HOUR
  const endTime = startTime + (starts ? 2 * HOUR : 7 * DAY)
  // The spread's position matters. Values before it are defaults that an entry may replace, such
  // as `state`, `publisher` or a null `checkIn`; the deadline after it is always derived. The code
  // for id 1 is 260000 + 1357 = 261357. Higher ids get older creation times, so the latest list
  // starts with the lowest.
  return {
    id,
    state: 'Approved' as const,
    publisher: otherTeachers[index % otherTeachers.length]!.userCode,
    content: contentOf(entry, id),
    coverImg: artworkPath(picture, id + 20, 1000, 560),
    startTime,
    endTime,
    checkIn: { code: String(260_000 + id * 1357), opensAt: startTime - HOUR, closesAt: endTime, radius: 500 },
    createdAt: now() - id * DAY,
    ...entry,
    enrollmentEndTime: entry.isSignUpClosed ? now() - HOUR : starts ? startTime : endTime,
  }
}

/**
 * Expects tables without these rows, since the activity ids are fixed and a second run would
 * collide with them.
 */
export default function seed() {
  const people = [...otherStudents, ...otherTeachers].map(({ userCode }) => userCode)
  // The first `others` people sign up, so the same ones recur across activities, and a list
  // shorter than `others` yields fewer sign-ups. `STUDENT` must not be among them where `own` is
  // set, or the pair of activity and user would no longer be unique.
  const registrations = seedActivities.flatMap(({ others, own }, index) => [
    ...people.slice(0, others).map((userCode) => ({ activityId: index + 1, userCode, status: 'Registered' as const })),
    ...(own ? [{ activityId: index + 1, userCode: STUDENT, status: own }] : []),
  ])
  // A single insert covers entries with different keys; columns left out, such as `views`, take
  // their defaults.
  db.insert(activities).values(seedActivities.map(activityOf)).run()
  db.insert(activityRegistrations).values(registrations).run()
}
