import { uploadRecordedVideo, uploadStudentVideo } from '@/interface/school/rooms'
import type { CaptureProfile } from '@/shell/camera'
import { platform } from '@/shell/device'
import { NetworkFailure } from '@/shell/network'
import type { VideoQuality } from '@/shell/videoFiles'
import type { TransferOptions } from '@/utils/transfers'
import { UNREPORTED_SECONDS } from '@contract/school/limits'
import type { UploadFailure } from '../recording/uploadQueue'

/** What a recording is tied to from its start. Nothing that is chosen later changes it. */
export interface Recording {
  ID: number
  testStudentName: string
  /** The examinee's number in the room. */
  num: number
  /** From 0. */
  take: number
  takeCount: number
  /** The server has a video of this take already. */
  isReplacement: boolean
  /** This phone's recordings of the take that the server may have, though their uploads failed. */
  formerRecordingIDs?: string[]
  roomName?: string
}

/** What goes to the server: `seconds` is rounded up, `recordingID` the same at every attempt. */
type SentRecording = Recording & { seconds: number; recordingID: string }

interface UploadSettings {
  quality: VideoQuality | 'original'
  inOrder?: boolean
  send: (recording: SentRecording, video: Blob, transfer: TransferOptions) => Promise<unknown>
  successText: (recording: Recording) => string
  failureText: (recording: Recording, failure: UploadFailure) => string
}

export interface RecorderSettings {
  profile?: CaptureProfile
  /** None where the recording is only saved. */
  upload?: UploadSettings
  /** A prompt that fails to play leaves the examinee pending; elsewhere the recording starts without it. */
  needsPrompt?: boolean
}

/** Stored with each recording, so that it can be sent in the same way after a restart. */
export type RecorderName = 'current' | 'old' | 'browser' | 'webRoom' | 'webSingle' | 'album'

const isIos = platform === 'ios'

/** The server takes an upload without a length for the second of two takes. */
const isSecond = ({ take, takeCount }: Recording) => takeCount > 1 && take > 0

const appUpload: UploadSettings = {
  quality: 'high',
  send: (recording, video, transfer) =>
    uploadRecordedVideo(recording, video, transfer, isSecond(recording) ? 0 : UNREPORTED_SECONDS),
  successText: ({ testStudentName }) => `考生${testStudentName}上传成功`,
  failureText: ({ testStudentName }, { isInAlbum }) =>
    isInAlbum
      ? `考生${testStudentName}上传失败,视频已保存至相册`
      : `考生${testStudentName}上传失败,且未能保存至相册,请点击重试`,
}

/** Only the first of two takes reports its length, which leaves the rest of the time to the second. */
const sendTake: UploadSettings['send'] = (recording, video, transfer) =>
  uploadStudentVideo(
    recording,
    video,
    transfer,
    recording.takeCount > 1 && !isSecond(recording) ? recording.seconds : 0,
  )

const webSuccessText = ({ num, testStudentName }: Recording) => `${num}号考生${testStudentName}上传成功`

const singleProfile = { width: 320, height: 240, frameRate: 10, videoBitsPerSecond: 2_097_152 }

export const recorderSettings: Record<RecorderName, RecorderSettings> = {
  current: { upload: appUpload },
  old: {
    profile: { width: 640, height: 480, frameRate: 10, videoBitsPerSecond: 307_200 },
    upload: { ...appUpload, quality: isIos ? 'low' : 'high', inOrder: true },
  },
  browser: { profile: singleProfile, needsPrompt: true },
  webRoom: {
    profile: isIos
      ? { width: 320, height: 240, frameRate: 5, videoBitsPerSecond: 60_000 }
      : { width: 640, height: 480, frameRate: 10, videoBitsPerSecond: 1_280_000 },
    needsPrompt: true,
    upload: {
      quality: 'original',
      send(recording, video, transfer) {
        const send = () => sendTake(recording, video, transfer)
        return send().catch((error) =>
          error instanceof NetworkFailure && !transfer.signal?.aborted ? send() : Promise.reject(error),
        )
      },
      successText: webSuccessText,
      failureText: (_, { error }) => (error instanceof NetworkFailure ? '网络不稳定!上传失败' : '上传失败!请重试'),
    },
  },
  webSingle: {
    profile: singleProfile,
    needsPrompt: true,
    upload: {
      quality: 'original',
      send: sendTake,
      successText: webSuccessText,
      failureText: () => '上传失败,请保存到本地再次上传',
    },
  },
  album: {
    upload: {
      quality: 'original',
      send: (recording, video, transfer) =>
        uploadStudentVideo(recording, video, transfer, isSecond(recording) ? 0 : UNREPORTED_SECONDS),
      successText: ({ testStudentName }) => `考生${testStudentName}上传成功`,
      failureText: () => '上传失败',
    },
  },
}
