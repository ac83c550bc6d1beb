import type { TestRoomStudent } from '@contract/school/rooms'
import { examineeState, examineeStateTexts, type ExamineeState } from './examineeState'
import { uploadOf, type Recording } from './examineeUploads'

export type TakeState = ExamineeState | 'preparing' | 'recording' | 'compressing' | 'uploading' | 'failed'

export const takeStateTexts: Record<TakeState, string> = {
  ...examineeStateTexts,
  preparing: '准备中',
  recording: '录制中',
  compressing: '压缩中',
  uploading: '上传中',
  failed: '失败',
}

export const needsRecording = (state: TakeState) => state === 'pending' || state === 'failed'

/** A take's state on a recorder: what this phone is doing with it, or else what the server knows. */
export function takeState(
  examinee: TestRoomStudent,
  take: number,
  recorder: { state: string; subject?: Recording },
): TakeState {
  const { subject } = recorder
  if (subject?.ID === examinee.ID && subject.take === take)
    return recorder.state === 'prompt' ? 'preparing' : 'recording'
  const upload = uploadOf(examinee.ID, take)
  if (!upload || (upload.state === 'failed' && examinee.isAbsence === 1)) return examineeState(examinee, take)
  return upload.state === 'waiting' ? 'uploading' : upload.state
}
