/*
 * Turns exam and entry rows into the shapes that the contract describes. A common summary feeds
 * both the short record of an exam and its full view, to which examFor adds the people, the
 * password and the creator's introduction. What a reader gets depends on who they are: the
 * password is for the creator, and results and videos are for those whom resultAccess lets
 * through.
 */
import dayjs from 'dayjs'
import type { Exam, ExamEntry, ExamRecord } from '@contract/exams'
import { nameOf, type Account } from '../../kernel/accounts'
import { localTime, MINUTE } from '../../kernel/clock'
import { iconOf } from '../avatar/avatars'
import { specialties } from '../profile/dictionaries'
import { profileOf } from '../profile/profiles'
import { convertedVideo } from '../uploads/videos'
import { entriesOf, EXAMINEE, findEntry, JUDGE, resultAccess } from './entries'
import { marksByJudge, marksOf, resultOf } from './marks'
import type { EntryRow, ExamRow } from './tables'

/**
 * The result is in milliseconds: a start at 09:00 with 90 minutes gives the instant of 10:30.
 */
export const endOf = (startTime: string, minutes: number) => dayjs(startTime).valueOf() + minutes * MINUTE

const summaryOf = ({ id, examinationName, startTime, totalTime, roomCode, creator }: ExamRow) => ({
  id,
  examinationName,
  startTime,
  endTime: localTime(endOf(startTime, totalTime)),
  roomCode,
  userCode: creator,
  nickName: nameOf(creator),
  userIcon: iconOf(creator),
})

export const examRecordOf = (exam: ExamRow, { role }: EntryRow): ExamRecord => ({
  ...summaryOf(exam),
  title: exam.examinationName,
  isCertifiedType: role,
})

/**
 * The video fields are blanks that examineesOf spreads real values over; judges, and examinees
 * whose result is hidden, keep them.
 */
const personOf = ({ id, userCode, role, isHandedIn }: EntryRow): ExamEntry => ({
  id,
  examinationUserCode: userCode,
  examinationNickName: nameOf(userCode),
  userIcon: iconOf(userCode),
  studentIcon: iconOf(userCode),
  isCertifiedType: role,
  fileState: Number(isHandedIn),
  count: '0',
  studentMarkSum: -1,
  filePathMP4: '',
  m3u8FileName: '',
  videoID: '',
})

export const judgesOf = (exam: ExamRow) => entriesOf(exam.id, JUDGE).map(personOf)

function videoOf({ videoFile, videoStream }: EntryRow) {
  const { file, hls } = convertedVideo(videoFile)
  // A stream stored with the entry comes first, then the converted one, then the plain file; ||
  // passes over empty strings too.
  return { filePathMP4: file, m3u8FileName: videoStream || hls || file }
}

/** People in the room see who else takes the exam; others only those whose result they may see. */
function examineesOf(exam: ExamRow, reader: Account) {
  const maySeeResult = resultAccess(exam, reader)
  const isInRoom = findEntry(exam.id, reader.userCode) !== undefined
  // Loaded once for the whole exam, ahead of the loop over the examinees.
  const marks = marksOf(exam.id)
  // With flatMap an empty array makes an examinee vanish from the list, while a plain object adds
  // one element.
  return entriesOf(exam.id, EXAMINEE).flatMap((entry) => {
    if (!maySeeResult(entry)) return isInRoom ? personOf(entry) : []
    // Before handing in, filePathMP4 carries the upload key instead of a video, and just for the
    // examinee's own eyes.
    const video = entry.isHandedIn
      ? { ...videoOf(entry), videoID: entry.uploadKey }
      : { filePathMP4: entry.userCode === reader.userCode ? entry.uploadKey : '' }
    return { ...personOf(entry), ...resultOf(exam, marksByJudge(marks, entry.id)), ...video }
  })
}

/** All but the people. */
export const factsOf = (exam: ExamRow) => ({
  ...summaryOf(exam),
  bigcategoryID: 1,
  bigcategoryIDName: '音乐',
  specialID: exam.specialID,
  specialIDName: specialties.find(({ ID }) => ID === exam.specialID)?.value ?? '',
  totalTime: exam.totalTime,
})

export const examFor = (exam: ExamRow, reader: Account): Exam => ({
  ...factsOf(exam),
  roomPassword: exam.creator === reader.userCode ? exam.roomPassword : '',
  gradePattern: exam.gradePattern,
  certifiedType: exam.certifiedType,
  introduce: profileOf(exam.creator).introduce,
  studentList: examineesOf(exam, reader),
})
