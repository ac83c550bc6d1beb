/*
 * Reads, adds and updates the examinees of a room and turns their rows into the records that the
 * app shows. studentRecordOf gathers the pieces: the tracks, the name the viewer may see, the
 * videos by take and the average score. The rights in RoomAccess decide about names, so callers
 * get it from the access functions first. Additions go through addExaminees, which keeps the
 * limits and the names unique within a room.
 */
import { eq, inArray, sql } from 'drizzle-orm'
import type { FastifyRequest } from 'fastify'
import { MAX_EXAMINEES } from '@contract/school/limits'
import type { TestRoomStudent, TrackInfo } from '@contract/school/rooms'
import type { TestRoomExaminee } from '@contract/school/tests'
import { countRows, db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { accounts } from '../../kernel/tables'
import { convertedVideo } from '../uploads/videos'
import { candidateNumberOf, type RoomAccess } from './access'
import { subjectNameOf } from './records'
import { examineeScores, roomExaminees, testRooms, type ExamineeRow, type RoomRow } from './tables'
import { videoIdOf, videosOf } from './videos'

/**
 * The order by id matters to addExaminees, which takes the last row for the one with the highest
 * number.
 */
export const examineesOf = (roomId: number) =>
  db.select().from(roomExaminees).where(eq(roomExaminees.roomId, roomId)).orderBy(roomExaminees.id).all()

export const updateExaminee = ({ id }: ExamineeRow, changes: Partial<ExamineeRow>) =>
  db.update(roomExaminees).set(changes).where(eq(roomExaminees.id, id)).run()

/** Of all rooms of a test, whose scores are exported in one sheet. */
const MAX_IN_TEST = 5000

const isInTest = (testId: number) =>
  inArray(roomExaminees.roomId, db.select({ id: testRooms.id }).from(testRooms).where(eq(testRooms.testId, testId)))

/** Refuses with code 202 and the names that the room would hold twice. */
export function addExaminees({ id: roomId, testId }: Pick<RoomRow, 'id' | 'testId'>, added: TestRoomExaminee[]) {
  if (!added.length) refuse('考生名单不能为空')
  const present = examineesOf(roomId)
  // Present and added names form one list, so its length is the future size of the room, and
  // repeats are found both within the new list and against the old one.
  const names = [...present.map(({ name }) => name), ...added.map((row) => row.testStudentName)]
  if (names.length > MAX_EXAMINEES) refuse(`一个考场最多${MAX_EXAMINEES}名考生`)
  if (countRows(roomExaminees, isInTest(testId)) + added.length > MAX_IN_TEST)
    refuse(`一场考试最多${MAX_IN_TEST}名考生`)
  // A name whose first occurrence lies earlier is a repeat, and the Set reports it once: A, B, A,
  // A gives just A.
  const repeated = new Set(names.filter((name, index) => names.indexOf(name) < index))
  if (repeated.size) refuse('考生名称重复', 202, [...repeated])
  // Numbers go on from the last examinee: after 3, two new ones get 4 and 5. An empty room starts
  // at 1.
  const lastNum = present.at(-1)?.num ?? 0
  const rows = added.map((row, place) => ({
    roomId,
    num: lastNum + 1 + place,
    name: row.testStudentName,
    sex: row.testStudentSex,
    track1: row.Track1,
    key1: row.sheet_Track1,
    track2: row.Track2,
    key2: row.sheet_Track2,
  }))
  // All checks come before this single insert, so a refused list adds nobody.
  db.insert(roomExaminees).values(rows).run()
}

/**
 * Prepared once when the module loads, because it runs for each examinee in a list; scoresOf fills
 * in the id. Ordering by rowid lists the scores in the order they were saved.
 */
const scoresOfExaminee = db
  .select({
    judge: examineeScores.judge,
    teacherName: accounts.nickname,
    scores: examineeScores.score,
    appraise: examineeScores.comment,
  })
  .from(examineeScores)
  .innerJoin(accounts, eq(accounts.userCode, examineeScores.judge))
  .where(eq(examineeScores.examineeId, sql.placeholder('examineeId')))
  .orderBy(sql`${examineeScores}.rowid`)
  .prepare()

export const scoresOf = (examineeId: number) => scoresOfExaminee.all({ examineeId })

export function averageOf(entries: { scores: number }[]) {
  // An empty text keeps "not scored yet" apart from an average of 0.
  if (!entries.length) return ''
  // Rounds to two decimals: 80, 85 and 86 add up to 251, and a third of that becomes 83.67.
  return Math.round((entries.reduce((sum, { scores }) => sum + scores, 0) / entries.length) * 100) / 100
}

/** Singers perform one of their two tracks, sight-singers draw a number, all others perform both tracks. */
function trackModeOf({ test, room }: RoomAccess, { track1, track2 }: ExamineeRow) {
  const subject = subjectNameOf(test, room.subjectId)
  if (subject === '视唱') return 2
  // A singer with fewer than two tracks has nothing to choose and falls under 0.
  return subject === '声乐' && track1 && track2 ? 1 : 0
}

/**
 * 思乡 with G调 becomes 思乡/G调; without a key the name stands alone.
 */
const trackText = (name: string, key: string) => (name && key ? `${name}/${key}` : name)

export function trackInfoOf(access: RoomAccess, examinee: ExamineeRow): TrackInfo {
  const { track1, key1, track2, key2, pickedTrack, trackNumber } = examinee
  // pickedTrack counts from 1. With 0 the index is -1, which finds nothing, so choose_Track falls
  // back to the drawn number.
  const tracks = [trackText(track1, key1), trackText(track2, key2)] as const
  return {
    show_track: trackModeOf(access, examinee),
    Track1: tracks[0],
    Track2: tracks[1],
    choose: pickedTrack,
    choose_Track: tracks[pickedTrack - 1] ?? trackNumber,
    beforeSlash1: track1,
    afterSlash1: key1,
    beforeSlash2: track2,
    afterSlash2: key2,
  }
}

/** In an anonymous test, teachers see names only while they invigilate. */
export function shownNameOf({ test, rights }: RoomAccess, { num, name }: ExamineeRow, isJudging = true) {
  // A teacher with both duties sees names in the invigilator's list but not when judging, and one
  // who just judges sees none. Number 7 then appears as 考生7.
  const seesNames = !test.isAnonymous || rights.includes('admin') || (rights.includes('invigilator') && !isJudging)
  return seesNames ? name : `考生${num}`
}

/** Videos and sheets are also opened outside the app, so their addresses name the host. */
export const absoluteAddress = ({ protocol, host }: FastifyRequest, path: string) => `${protocol}://${host}${path}`

export function studentRecordOf(
  access: RoomAccess,
  examinee: ExamineeRow,
  request: FastifyRequest,
  isJudging: boolean,
): TestRoomStudent {
  const videos = videosOf(examinee.id)
  // Makes one slot per take of the room, in order. If just the second of two takes exists,
  // isRecorded is [0, 1] and videoUrl has an empty text first, so positions keep matching the
  // takes.
  const takes = Array.from({ length: access.room.takes }, (_, index) => videos.find(({ take }) => take === index + 1))
  return {
    ...trackInfoOf(access, examinee),
    ID: examinee.id,
    studentID: candidateNumberOf(examinee.id),
    num: examinee.num,
    testID: access.test.id,
    testStudentName: shownNameOf(access, examinee, isJudging),
    testStudentSex: examinee.sex,
    isRecorded: takes.map((video) => (video ? 1 : 0)),
    isAbsence: Number(examinee.isAbsent),
    videoUrl: takes.map((video) => (video ? absoluteAddress(request, convertedVideo(video.address).file) : '')),
    videoID: videoIdOf(videos),
    scores: averageOf(scoresOf(examinee.id)),
  }
}
