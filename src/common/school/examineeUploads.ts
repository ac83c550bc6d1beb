import { emitAppEvent } from '@/shell/appEvents'
import { showToast } from '@/shell/feedback'
import type { RecordingFile } from '@/shell/recordingFiles'
import type { VideoQuality } from '@/shell/videoFiles'
import { errorText } from '@/utils/errorText'
import type { TransferOptions } from '@/utils/transfers'
import { videoRefusals } from '@contract/school/rooms'
import type { TestRoomStudent } from '@contract/school/rooms'
import { addUpload, uploadJobs } from '../recording/uploadQueue'

const FAILURE_TOAST_TIME = 4000

/** What a recording is tied to from its start. Nothing that is chosen later changes it. */
export interface Recording {
  ID: number
  testStudentName: string
  /** The examinee's place in the list, from 1. */
  num: number
  /** From 0. */
  take: number
  takeCount: number
  /** The server has a video of this take already, or may have one of a failed upload. */
  isReplacement: boolean
}

type Examinee = Pick<TestRoomStudent, 'ID' | 'testStudentName' | 'isRecorded'>

export const recordingOf = ({ ID, testStudentName, isRecorded }: Examinee, num: number, take = 0): Recording => ({
  ID,
  testStudentName,
  num,
  take,
  takeCount: isRecorded.length,
  isReplacement: isRecorded[take] === 1 || uploadOf(ID, take) !== undefined,
})

/** `seconds` is the length, rounded up. */
export type FinishedRecording = Recording & { seconds: number }

/** What goes to the server; `recordingID` is the same at every attempt. */
type SentRecording = FinishedRecording & { recordingID: string }

export interface UploadSettings {
  quality: VideoQuality | 'original'
  inOrder?: boolean
  send: (recording: SentRecording, video: Blob, transfer: TransferOptions) => Promise<unknown>
  successText: (recording: Recording) => string
  failureText: (recording: Recording, failure: { error: unknown; isInAlbum: boolean }) => string
}

/** What the unfinished uploads hold, by key. */
const recordings = new Map<string, FinishedRecording>()

const finalCodes: unknown[] = Object.values(videoRefusals)

const keyOf = (ID: number, take: number) => `testStudent ${ID} take ${take + 1}`

/** The unfinished or failed upload of an examinee's take. */
export const uploadOf = (ID: number, take = 0) => uploadJobs.get(keyOf(ID, take))

/** The length of a take that the server does not have yet. */
export const secondsInUpload = (ID: number, take: number) =>
  uploadOf(ID, take) && recordings.get(keyOf(ID, take))?.seconds

export function uploadRecording(recording: FinishedRecording, file: RecordingFile, settings: UploadSettings) {
  const { ID, take, testStudentName } = recording
  const key = keyOf(ID, take)
  recordings.set(key, recording)
  addUpload({
    key,
    label: testStudentName,
    file,
    quality: settings.quality,
    inOrder: settings.inOrder,
    send: (video, transfer) => settings.send({ ...recording, recordingID: file.id }, video, transfer),
    onCompleted() {
      recordings.delete(key)
      emitAppEvent('testStudentUploaded', { ID, take })
      showToast(settings.successText(recording))
    },
    onFailed(failure) {
      const texts = [settings.failureText(recording, failure), errorText(failure.error, '')]
      showToast(texts.filter(Boolean).join('\n'), { duration: FAILURE_TOAST_TIME })
      if (!finalCodes.includes((failure.error as { code?: number }).code)) return
      // The take has another video, which stays: this one can't be sent again, and is left to the album.
      uploadOf(ID, take)?.cancel()
      recordings.delete(key)
      emitAppEvent('testStudentUploaded', { ID, take })
    },
  })
}

/** Ends the failed uploads whose video has reached the server all the same: from the album, or with a lost reply. */
export function endSupersededUploads(examinees: Examinee[]) {
  for (const [key, { ID, take, isReplacement }] of recordings) {
    const job = uploadJobs.get(key)
    const isOnServer = examinees.find((examinee) => examinee.ID === ID)?.isRecorded[take] === 1
    if (job?.state === 'failed' && isOnServer && !isReplacement) job.cancel()
    if (!uploadJobs.has(key)) recordings.delete(key)
  }
}
