import { uploadRecordedVideo, uploadStudentVideo } from '@/interface/school/rooms'
import type { CaptureProfile } from '@/shell/camera'
import { platform } from '@/shell/device'
import { NetworkFailure } from '@/shell/network'
import type { Recording, UploadSettings } from './examineeUploads'

export interface RecorderSettings {
  profile?: CaptureProfile
  /** None where the recording is only saved. */
  upload?: UploadSettings
  /** A prompt that fails to play leaves the examinee pending; elsewhere the recording starts without it. */
  needsPrompt?: boolean
}

const isIos = platform === 'ios'

const appUpload: UploadSettings = {
  quality: 'high',
  send: uploadRecordedVideo,
  successText: ({ testStudentName }) => `考生${testStudentName}上传成功`,
  failureText: ({ testStudentName }, { isInAlbum }) =>
    isInAlbum
      ? `考生${testStudentName}上传失败,视频已保存至相册`
      : `考生${testStudentName}上传失败,且未能保存至相册,请点击重试`,
}

/** Only the first of two takes reports its length, which is how the server tells them apart. */
const sendTake: UploadSettings['send'] = (recording, video, transfer) =>
  uploadStudentVideo(
    recording,
    video,
    transfer,
    recording.take === 0 && recording.takeCount > 1 ? recording.seconds : 0,
  )

const webSuccessText = ({ num, testStudentName }: Recording) => `${num}号考生${testStudentName}上传成功`

const singleProfile = { width: 320, height: 240, frameRate: 10, videoBitsPerSecond: 2_097_152 }

export const recorderSettings = {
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
} satisfies Record<string, RecorderSettings>
