import { emitAppEvent } from '@/shell/appEvents'
import { showToast } from '@/shell/feedback'
import type { RecordingFile } from '@/shell/recordingFiles'
import { errorText } from '@/utils/errorText'
import { UNREPORTED_SECONDS } from '@contract/school/limits'
import { videoRefusals, type TestRoomInfo, type TestRoomStudent } from '@contract/school/rooms'
import { addUpload, holdUploads, uploadFor, uploadsFor } from '../recording/uploadQueue'
import { takeNames } from './examineeState'
import { recorderSettings, type Recording, type RecorderName } from './recorderSettings'

const FAILURE_TOAST_TIME = 4000
const MAX_FORMER_RECORDINGS = 20

/** The codes of a video that is refused since the take has another one. */
const hasOtherVideo: number[] = Object.values(videoRefusals)

/** What lies on disk with an examinee's recording. */
export interface ExamineeSubject extends Recording {
  kind: 'testStudent'
  recorder: RecorderName
}

type Examinee = Pick<TestRoomStudent, 'ID' | 'num' | 'testStudentName' | 'isRecorded'>

const keyOf = (ID: number, take: number) => `testStudent ${ID} take ${take + 1}`

/** The recording of an examinee's take that the server does not have yet. */
export const uploadOf = (ID: number, take = 0) => uploadFor(keyOf(ID, take))

export const uploadsOf = ({ ID, isRecorded }: Pick<Examinee, 'ID' | 'isRecorded'>) =>
  isRecorded.flatMap((_, take) => uploadOf(ID, take) ?? [])

/** Those that the server may have, though no answer came. */
const sentRecordingsOf = (ID: number, take: number) =>
  uploadsFor(keyOf(ID, take))
    .filter(({ file }) => file.note.wasSent)
    .slice(-MAX_FORMER_RECORDINGS)
    .map(({ file }) => file.id)

export const recordingOf = (
  { ID, num, testStudentName, isRecorded }: Examinee,
  take = 0,
  room?: TestRoomInfo,
): Recording => ({
  ID,
  num,
  testStudentName,
  take,
  takeCount: isRecorded.length,
  isReplacement: isRecorded[take] === 1,
  formerRecordingIDs: sentRecordingsOf(ID, take),
  roomName: room?.testRoomName,
})

/** The lengths of the unfinished uploads, by key. */
const lengths = new Map<string, number>()

/** The length of a take that the server does not have yet. */
export const secondsInUpload = (ID: number, take: number) => uploadOf(ID, take) && lengths.get(keyOf(ID, take))

/** An examinee who is to be recorded anew is sent no former recording meanwhile. */
export const holdUploadsOf = ({ ID, take }: Recording) => holdUploads(keyOf(ID, take))

/** Uploads a recording, or holds it until somebody decides, as its note says. */
export function addExamineeUpload(subject: ExamineeSubject, file: RecordingFile) {
  const { ID, take, takeCount, testStudentName, roomName, recorder } = subject
  const settings = recorderSettings[recorder].upload
  if (!settings) return file.close()
  const key = keyOf(ID, take)
  const recording = { ...subject, seconds: file.note.seconds || UNREPORTED_SECONDS, recordingID: file.id }
  lengths.set(key, recording.seconds)
  addUpload({
    key,
    label: `考生: ${testStudentName}${takeCount > 1 ? ` 录制${takeNames[take]}` : ''}`,
    place: roomName,
    isReplacement:
      subject.isReplacement ||
      subject.formerRecordingIDs?.some((id) => !uploadsFor(key).some((other) => other.file.id === id)),
    file,
    quality: settings.quality,
    inOrder: settings.inOrder,
    send(video, transfer) {
      // Another one may have been sent since this one was recorded.
      const others = new Set([...(recording.formerRecordingIDs ?? []), ...sentRecordingsOf(ID, take)])
      others.delete(file.id)
      const isReplacement = subject.isReplacement || file.note.isReplacement
      void file.updateNote({ wasSent: true })
      return settings.send({ ...recording, isReplacement, formerRecordingIDs: [...others] }, video, transfer)
    },
    onCompleted() {
      emitAppEvent('testStudentUploaded', { ID, take })
      showToast(settings.successText(recording))
    },
    onFailed(failure) {
      const { error, refusal } = failure
      const texts = refusal
        ? [`考生${testStudentName}的视频没有上传`, refusal]
        : [settings.failureText(recording, failure), errorText(error, '')]
      showToast(texts.filter(Boolean).join('\n'), { duration: FAILURE_TOAST_TIME })
      if (hasOtherVideo.includes(Number(Object(error).code))) emitAppEvent('testStudentUploaded', { ID, take })
    },
  })
}
