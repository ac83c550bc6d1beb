import { addExamineeUpload, recordingOf, type ExamineeSubject } from '@/common/school/examineeUploads'
import { openTakeOf } from '@/common/school/takeState'
import { createRecordingFile } from '@/shell/recordingFiles'
import { currentUser } from '@/utils/session'
import type { TestRoomInfo, TestRoomStudent } from '@contract/school/rooms'

const MAX_BYTES = 200 * 1024 * 1024
/** By so much a recording that was stopped on time can be longer than its limit. */
const TOLERANCE_SECONDS = 2

/** Why a video can't be handed in, if so. A length or a limit that is unknown refuses nothing. */
export function problemOfVideo(size: number, seconds: number | undefined, maxSeconds: unknown) {
  if (size > MAX_BYTES) return '文件过大'
  const isTooLong = Number.isFinite(seconds) && seconds! > parseFloat(String(maxSeconds)) + TOLERANCE_SECONDS
  return isTooLong ? '视频时长超过限制' : undefined
}

/** The video lies on disk until the server has it, like a recording, since the album may delete it meanwhile. */
export async function uploadAlbumVideo(examinee: TestRoomStudent, video: Blob, seconds: number, room?: TestRoomInfo) {
  const take = Math.max(0, openTakeOf(examinee))
  const subject: ExamineeSubject = { ...recordingOf(examinee, take, room), kind: 'testStudent', recorder: 'album' }
  const file = await createRecordingFile(currentUser()?.userCode ?? '', `${examinee.testStudentName}.mp4`, subject)
  void file.append(video)
  void file.updateNote({ state: 'toSend', isInAlbum: true, seconds })
  addExamineeUpload(subject, file)
}
