import * as v from 'valibot'
import { data, endpoint } from './endpoint'
import { MAX_EVALUATION } from './exams/limits'
import { filledText, integer, oneOf, optional, optionalText, paging, text } from './fields'
import { judgedVideo } from './judgedVideo'

/** A person's role in an exam: "1" examinee, "2" judge. */
export type ExamRole = '1' | '2'

export interface ExamListItem {
  id: number
  examinationName: string
  /** "YYYY-MM-DD HH:mm:ss", local time. */
  startTime: string
  endTime: string
  roomCode: string
  /** "1" the user takes the exam, "2" the user judges it. */
  isCertifiedType: string
}

interface ExamCreator {
  userCode: string
  nickName: string
  userIcon: string
}

export interface ExamRecord extends ExamListItem, ExamCreator {
  title: string
}

/** One person in one room. Marks and videos that the reader may not see look like none. */
export interface ExamEntry {
  id: number
  examinationUserCode: string
  examinationNickName: string
  userIcon: string
  studentIcon: string
  isCertifiedType: ExamRole
  /** 1 once the video is handed in. */
  fileState: number
  /** How many judges have scored. */
  count: string
  /** -1 until scored. */
  studentMarkSum: number
  /** The video's address. Before the hand-in: the key that the examinee uploads to, as `saveFilePath`. */
  filePathMP4: string
  /** The address of the stream, or of the file when no stream could be made of it. */
  m3u8FileName: string
  /** Another video has another one; empty without a video. */
  videoID: string
}

export interface Exam extends ExamCreator, Omit<ExamListItem, 'isCertifiedType'> {
  bigcategoryID: number
  bigcategoryIDName: string
  specialID: number
  specialIDName: string
  /** In minutes. */
  totalTime: number
  /** Only the creator gets it. */
  roomPassword: string
  /** 1 one total, 2 four categories. */
  gradePattern: number
  /** The creator's identity: "1001" a teacher's room, "101" a student's. */
  certifiedType: string
  introduce: string
  /** The examinees. */
  studentList: ExamEntry[]
}

export interface ExamMark {
  markUserCode: string
  markUserName: string
  userIcon: string
  markStudentUserCode: string
  studentMarkType: number
  studentMarkScore: number
  /** The judge's comment. */
  studentevaluate: string
  creatTime: string
}

/** An exam with one of its examinees. */
export interface ExamDetail extends Exam {
  artExaminationUser: ExamEntry
  /** One list for each judge who has given marks. */
  artExaminationUserMarkLists: ExamMark[][]
  artExaminationUserTeacherLists: ExamEntry[]
}

export interface MarkCategory {
  id: number
  markName: string
  children: MarkCategory[]
}

/** Somebody who can be picked as examinee or judge. */
export interface InviteCandidate {
  auserCode: string
  nickName: string
  icon: string
  /** The identity code. */
  isSchoolAdminValue?: number
  sex?: string
}

interface MutualFollow {
  followerUserCode: string
  followeeUserCode: string
  nickName: string
  userIcon: string
  creatTime: string
  isSchoolAdmin: string
}

const ofExam = { examinationID: integer() }
/** The app says who is asking; the back end goes by the token. */
const sender = { userCode: optionalText(), nickName: optionalText(200), userIcon: optionalText(1000) }
const ofExaminee = {
  ...ofExam,
  markStudentUserCode: text(),
  markStudentUserCodeName: optionalText(200),
  markUserCode: optionalText(),
  markUserName: optionalText(200),
  ...judgedVideo,
}

export const rooms = {
  /** Yields the new exam's id. It ends `totalTime` minutes after its start. */
  'POST /artExaminationController/AddExamination': endpoint(
    {
      ...sender,
      examinationName: filledText(64, '请输入考试名称'),
      bigcategoryID: integer(1, 1),
      specialID: integer(),
      startTime: text(19),
      endTime: optionalText(19),
      totalTime: integer(1, 779),
      roomPassword: v.pipe(optionalText(), v.regex(/^(\d{4,6})?$/, '房间密码必须是4-6位数字')),
      gradePattern: integer(1, 2),
    },
    data<number>(),
    { once: true },
  ),
  /**
   * Adds a person; with `examinationID` -1 the user joins by code and password. Somebody who is there already stays as
   * they are. Yields the exam's id.
   */
  'POST /artExaminationController/AddArtExaminationUser': endpoint(
    {
      ...sender,
      creatTime: optionalText(),
      updateTime: optionalText(),
      examinationID: integer(-1),
      examinationUserCode: text(),
      isCertifiedType: oneOf('1', '2'),
      examinationCertifiedType: optionalText(),
      examinationCertifiedTypeName: optionalText(),
      roomCode: optionalText(),
      roomPassword: optionalText(),
    },
    data<number>(),
  ),
  'POST /artExaminationController/queryExaminationID': endpoint({ id: integer() }, data<Exam>()),
  /** Empty when no room has the code. */
  'POST /artExaminationController/getRoomName': endpoint({ roomCode: text() }, data<string>()),
  /** The creator's identity, and `number` "0" while the user is not in the room. */
  'POST /artExaminationController/getRoomUser': endpoint(
    { roomCode: text() },
    data<{ certifiedType: string; number: string }>(),
  ),
  /** The user's own exams: with `isFinish` 1 those that are over, with 2 the others. */
  'POST /artExaminationController/ListExamination': endpoint(
    { ...paging, isFinish: optional(oneOf('1', '2')), userCode: optionalText() },
    data<{ ArtExaminationList: ExamRecord[] }>(),
  ),
  /** The creator deletes the exam; anybody else takes it off the own list. */
  'POST /artExaminationController/deleteArtMyExamination': endpoint(ofExam, data()),
  /** The user's role in an exam: 1 examinee, 2 judge, 0 none. */
  'POST /artExaminationController/GetCertifiedType': endpoint({ examinationID: text() }, data<number>()),
  /** A judge reminds the examinees who have not recorded yet. */
  'POST /artExaminationController/allPostUserMsg': endpoint({ id: integer() }, data(), { once: true }),
}

/** The code for a video that can't be handed in any more, however often it is sent. */
export const HAND_IN_CLOSED = 203
/** The code for a recording that the server has not, or no more, since another phone has sent one as well. */
export const NOT_UPLOADED = 204
export const OTHER_HANDED_IN = '您已提交过考试视频，这段视频没有提交'

/** The examinee's entry, and which recording is meant; older apps don't say. */
const ofRecording = { id: integer(), recordingID: optionalText() }

export const handIn = {
  /** The user's recording attempts left; 0 or less is none. */
  'POST /artExaminationController/getFileNumber': endpoint(ofExam, data<number>()),
  /** Asked before each recording: none begins outside the exam's time. */
  'POST /artExaminationController/startRecording': endpoint(ofExam, data()),
  /** Can only lower the count. */
  'POST /artExaminationController/updateFileNumber': endpoint({ ...ofExam, number: integer(-100, 100) }, data()),
  /** Asked before a video is sent: whether the user's entry has one already. Refused if it can't be handed in. */
  'POST /artExaminationController/hasHandedIn': endpoint(ofRecording, data<boolean>()),
  /** Hands in the video that was merged for the user's entry, unless it is that of another recording. */
  'POST /artExaminationController/updateFileState': endpoint(ofRecording, data()),
}

export const scoring = {
  'POST /artExaminationController/queryExaminationIDOne': endpoint(
    { id: integer(), studentId: text() },
    data<ExamDetail>(),
  ),
  'POST /artExaminationController/getMarkAllName': endpoint({ bigCategoryID: integer() }, data<MarkCategory[]>()),
  /** Replaces the judge's former mark of the same type. */
  'POST /artExaminationController/AddArtExaminationMark': endpoint(
    { ...ofExaminee, studentMarkType: integer(), studentMarkScore: integer(0, 100) },
    data(),
  ),
  'POST /artExaminationController/AddArtExaminationEvaluate': endpoint(
    { ...ofExaminee, evaluate: text(MAX_EVALUATION, `评价内容最多${MAX_EVALUATION}字`) },
    data(),
  ),
  /** From now on whoever has a link to this examinee's video and marks may see them. */
  'POST /artExaminationController/shareResult': endpoint({ id: integer(), studentId: text() }, data()),
}

export const candidates = {
  /** Those who follow the user and are followed back; with `isSchoolAdmin` 2 only teachers. */
  'POST /user/getMutualFollowersOne': endpoint(
    { ...paging, followerUserCode: optionalText(), order: optionalText(), isSchoolAdmin: optional(oneOf('0', '2')) },
    data<{ mutualFollowersnList: MutualFollow[] }>(),
  ),
  /** One student or teacher by phone number or user code. `certifiedType` is 1 for a judge, 2 for an examinee. */
  'POST /userSocialInfoController/getOtherUserSocialInfoOne': endpoint(
    { otherUserCode: filledText(64), certifiedType: optional(oneOf('1', '2')) },
    data<InviteCandidate | null>(),
  ),
}

export default { ...rooms, ...handIn, ...scoring, ...candidates }
