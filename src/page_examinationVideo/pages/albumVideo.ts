import { recordingOf, uploadRecording, type UploadSettings } from '@/common/school/examineeUploads'
import { uploadStudentVideo } from '@/interface/school/rooms'
import type { RecordingFile } from '@/shell/recordingFiles'
import { randomId } from '@/utils/randomId'
import { UNREPORTED_SECONDS } from '@contract/school/limits'
import type { TestRoomStudent } from '@contract/school/rooms'

const MAX_BYTES = 200 * 1024 * 1024
/** By so much a recording that was stopped on time can be longer than its limit. */
const TOLERANCE_SECONDS = 2

/** Why a video can't be handed in, if so. A length or a limit that is unknown refuses nothing. */
export function problemOfVideo(size: number, seconds: number | undefined, maxSeconds: unknown) {
  if (size > MAX_BYTES) return '文件过大'
  const isTooLong = Number.isFinite(seconds) && seconds! > parseFloat(String(maxSeconds)) + TOLERANCE_SECONDS
  return isTooLong ? '视频时长超过限制' : undefined
}

/** The album has this video already, and keeps it whatever becomes of the upload. */
const albumFile = (video: Blob): RecordingFile => ({
  id: randomId(),
  name: '',
  read: async () => video,
  append: async () => false,
  saveToAlbum: async () => true,
  delete: async () => undefined,
  close: () => undefined,
})

const settings: UploadSettings = {
  quality: 'original',
  send: uploadStudentVideo,
  successText: ({ testStudentName }) => `考生${testStudentName}上传成功`,
  failureText: () => '上传失败',
}

export const uploadAlbumVideo = (examinee: TestRoomStudent, video: Blob) =>
  uploadRecording({ ...recordingOf(examinee, 0), seconds: UNREPORTED_SECONDS }, albumFile(video), settings)
