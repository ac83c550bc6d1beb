/*
 * Serves the work inside an exam room: showing the room and its examinees, marking absence,
 * choosing tracks, receiving videos, scoring and exporting score sheets. Handlers first pass
 * through the access functions, which refuse the call or return the room, its test, the user's
 * rights and, where asked for, the examinee. The state moves from a video, which clears absence,
 * to one final score per judge; an administrator's deletion of the video takes the scores away and
 * starts this over. A score sheet is issued in one call and fetched by its ticket in another.
 */
import { eq } from 'drizzle-orm'
import { UNREPORTED_SECONDS } from '@contract/school/limits'
import contract from '@contract/school/rooms'
import { db } from '../../../kernel/database'
import { implement, ok, refuse, type Call } from '../../../kernel/endpoint'
import { keepFile } from '../../../kernel/uploads'
import { refuseIfReplaced } from '../../recording/judgedVideo'
import { convertedVideo, convertVideo, videoSeconds } from '../../uploads/videos'
import { candidateFor, examineeFor, noSuchExaminee, roomFor, testFor } from '../access'
import {
  absoluteAddress,
  averageOf,
  examineesOf,
  scoresOf,
  shownNameOf,
  studentRecordOf,
  trackInfoOf,
  updateExaminee,
} from '../examinees'
import { subjectNameOf } from '../records'
import { hasArrived } from '../replacements'
import { statusOf } from '../schedule'
import { issueScoreSheet, serveScoreSheet } from '../scoreSheets'
import { examineeScores, roomExaminees, testRooms } from '../tables'
import { deleteVideos, saveVideo, videoIdOf, videosOf } from '../videos'

const PROMPT = '/playMP3/start.mp3'

const hasScored = (examineeId: number, userCode: string) => scoresOf(examineeId).some(({ judge }) => judge === userCode)

/** Takes a video at any time and also of an absentee: it may have waited long for the network. */
function receiveVideo({
  fields,
  files: [upload],
  user,
}: Call<(typeof contract)['POST /artTestController/UploadTestStudentVideo1']>) {
  const { testStudentID: examineeId, videoTimeLong: reported = 0, recordingID } = fields
  const { room, examinee } = examineeFor(examineeId, user.userCode, 'invigilator')
  // In a room with more than one take, a length that is missing or 0 marks take 2; a reported
  // length marks take 1. A room with one take stores take 1 in both cases.
  const recording = { examineeId, take: room.takes > 1 && !reported ? 2 : 1, recordingID }
  // Splitting can leave blank pieces. Without the filter, a former recording with a blank id could
  // match one of them.
  const formerIDs = fields.formerRecordingIDs.split(' ').filter(Boolean)
  // The callback tells which former recording this one may replace: any if the request says so,
  // otherwise one whose id it lists. If hasArrived returns true, the call succeeds before the file
  // is even looked at, so a client that sends again gets a plain success.
  if (hasArrived(recording, (former) => fields.isReplacement === '1' || formerIDs.includes(former.recordingID)))
    return ok()
  // A request without a file is refused here too, since upload is then undefined.
  if (!upload?.type.startsWith('video/')) refuse('请选择视频文件')
  const address = keepFile(upload, user.userCode)
  convertVideo(address, 'mp4')
  // An unreported length is stored as 0, which getResidueTime takes as a sign to measure the file.
  // Others are rounded up: 12.2 becomes 13.
  saveVideo({ ...recording, seconds: reported === UNREPORTED_SECONDS ? 0 : Math.ceil(reported), address })
  updateExaminee(examinee, { isAbsent: false })
  return ok()
}

export default implement(contract, {
  'POST /artTestController/GetTestRoomInfo': ({ fields, user, request }) => {
    const { room, test } = roomFor(fields.testRoomID, user.userCode)
    // Both spellings of the time field carry the same limit. The prompt's address is repeated once
    // per take, so two takes give two equal entries, and a room without a prompt gives an empty
    // list.
    return ok({
      ID: room.id,
      testID: test.id,
      subjectID: room.subjectId,
      subjectName: subjectNameOf(test, room.subjectId),
      testRoomName: room.name,
      testTimeStatus: statusOf(room),
      palyTimeLong: room.maxSeconds,
      playTimeLong: room.maxSeconds,
      playMp3: room.hasPrompt ? Array<string>(room.takes).fill(absoluteAddress(request, PROMPT)) : [],
    })
  },
  'POST /artTestController/GetSchoolTestRoomStudentList': ({ fields, user, request }) => {
    const access = roomFor(fields.testRoomID, user.userCode)
    return ok(examineesOf(access.room.id).map((row) => studentRecordOf(access, row, request, fields.isCheck === 1)))
  },
  'POST /artTestController/absenceAction': ({ fields, user }) => {
    const { examinee } = examineeFor(fields.testStudentID, user.userCode, 'invigilator')
    // Together with receiveVideo, which clears the mark, this keeps a recorded examinee from being
    // marked absent. Clearing the mark is allowed with or without a video.
    if (fields.absenceType && videosOf(examinee.id).length) refuse('该考生已录制视频，不能标记缺考')
    updateExaminee(examinee, { isAbsent: fields.absenceType === 1 })
    return ok()
  },
  'POST /artTestController/chooseTrackSet': ({ fields, user }) => {
    const { examinee } = candidateFor(fields.id, fields.testRoomID, user.userCode, 'invigilator')
    // A picked track and a drawn number exclude each other, so setting one resets the other here
    // and in the next handler.
    updateExaminee(examinee, { pickedTrack: fields.choose_Track, trackNumber: '' })
    return ok()
  },
  'POST /artTestController/choose_SingingTrack': ({ fields, user }) => {
    const { room } = roomFor(fields.testRoomID, user.userCode, 'invigilator')
    // The name identifies the examinee because addExaminees refuses a name that the room already
    // holds.
    const examinee = examineesOf(room.id).find(({ name }) => name === fields.testStudentName) ?? noSuchExaminee()
    updateExaminee(examinee, { pickedTrack: 0, trackNumber: fields.choose_Track })
    return ok()
  },
  'POST /artTestController/TrackGet': ({ fields, user }) => {
    const access = candidateFor(fields.id, fields.testRoomID, user.userCode)
    return ok([trackInfoOf(access, access.examinee)])
  },

  'POST /artTestController/UploadTestStudentVideoApp': receiveVideo,
  'POST /artTestController/UploadTestStudentVideo1': receiveVideo,
  'POST /artTestController/getResidueTime': async ({ fields, user }) => {
    const { room, examinee } = examineeFor(fields.testStudentID, user.userCode)
    const first = room.takes > 1 && videosOf(examinee.id).find(({ take }) => take === 1)
    // 0 means that there is no first take to subtract, either because the room has a single take
    // or because nothing is recorded yet.
    if (!first) return ok({ residueTime: 0 })
    // The stored length comes first, then the length measured from the file. If that gives 0 or
    // NaN, UNREPORTED_SECONDS stands in.
    const seconds = first.seconds || Math.ceil(await videoSeconds(first.address)) || UNREPORTED_SECONDS
    // The subtraction happens before the ||. With a limit of 300, a first take of 120 leaves 180,
    // while one of 300 leaves 0 and is sent as -1, since 0 already means that no first take
    // exists.
    return ok({ residueTime: room.maxSeconds - seconds || -1 })
  },
  'POST /artTestController/deleteTestStudentVideo': ({ fields, user }) => {
    const { examinee } = examineeFor(fields.testStudentID, user.userCode, 'admin')
    deleteVideos(eq(roomExaminees.id, examinee.id))
    // Scores are final: left here, they would count for the next video, which no judge has seen.
    db.delete(examineeScores).where(eq(examineeScores.examineeId, examinee.id)).run()
    return ok()
  },

  'POST /artTestController/teacherGetStudentScores': ({ fields, user }) => {
    const { examinee, rights } = candidateFor(fields.testStudentID, fields.testRoomID, user.userCode)
    // Code 202 tells a judge that the own score is still due. Administrators and teachers who
    // merely invigilate get a plain success.
    return rights.includes('judge') && !hasScored(examinee.id, user.userCode) ? refuse('尚未评分', 202) : ok()
  },
  'POST /artTestController/getStudentScores': ({ fields, user, request }) => {
    const access = candidateFor(fields.testStudentID, fields.testRoomID, user.userCode)
    const { examinee } = access
    const entries = scoresOf(examinee.id)
    const videos = videosOf(examinee.id)
    // The name is shown as for judging, so in an anonymous test just an administrator sees it.
    // videoUrl lists the takes that exist, without gaps for missing ones.
    return ok({
      testStudentName: shownNameOf(access, examinee),
      testStudentSex: examinee.sex,
      scores: averageOf(entries),
      videoUrl: videos.map(({ address }) => absoluteAddress(request, convertedVideo(address).file)),
      videoID: videoIdOf(videos),
      teacherList: entries.map(({ teacherName, scores, appraise }) => ({ teacherName, scores, appraise })),
    })
  },
  'POST /artTestController/scoresSet': ({ fields, user }) => {
    const { examinee } = candidateFor(fields.testStudentID, fields.testRoomID, user.userCode, 'judge')
    // A judge scores an examinee once, and no handler here changes a saved score.
    if (hasScored(examinee.id, user.userCode)) refuse('分数已保存，无法更改')
    const videos = videosOf(examinee.id)
    // Compares the video that the judge's request names with the present one, so that a score
    // given for an earlier recording is not saved for a later one.
    refuseIfReplaced(fields.videoID, videoIdOf(videos))
    if (!videos.length) refuse('该考生还没有视频')
    db.insert(examineeScores)
      .values({ examineeId: examinee.id, judge: user.userCode, score: fields.scores, comment: fields.appraise })
      .run()
    return ok()
  },

  'POST /artSchoolNewController/ExportScoreList': ({ fields, user, request }) => {
    const test = testFor(fields.testID, user.userCode, 'admin')
    const rooms = db.select().from(testRooms).where(eq(testRooms.testId, test.id)).orderBy(testRooms.id).all()
    // The user administers the school by now, so roomFor grants access to all rooms of the test,
    // and they go into one sheet in the order of their ids.
    const path = issueScoreSheet(
      user.userCode,
      test.name,
      rooms.map(({ id }) => roomFor(id, user.userCode)),
    )
    return ok({ url: absoluteAddress(request, path) })
  },
  'POST /artTestController/ExportScoreList': ({ fields, user, request }) => {
    // No particular right is demanded: a teacher with either duty in the room may export it, as
    // may an administrator.
    const access = roomFor(fields.testRoomID, user.userCode)
    const path = issueScoreSheet(user.userCode, `${access.test.name} ${access.room.name}`, [access])
    return ok({ url: absoluteAddress(request, path) })
  },
  'GET /scoreSheets/:ticket/:name': async ({ fields }) => serveScoreSheet(fields.ticket),
})
