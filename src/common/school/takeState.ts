import type { TestRoomStudent } from '@contract/school/rooms'
import { examineeState, examineeStateTexts, type ExamineeState } from './examineeState'
import { uploadOf } from './examineeUploads'
import type { Recording } from './recorderSettings'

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

interface RecorderState {
  state: string
  subject?: Recording
}

/** A take's state on a recorder: what this phone is doing with it, or else what the server knows. */
export function takeState(examinee: TestRoomStudent, take: number, recorder: RecorderState): TakeState {
  const { subject } = recorder
  if (subject?.ID === examinee.ID && subject.take === take)
    return recorder.state === 'prompt' ? 'preparing' : 'recording'
  const upload = uploadOf(examinee.ID, take)
  if (!upload || upload.state === 'held') return examineeState(examinee, take)
  const state = examineeState(examinee, take)
  if (upload.state === 'failed' && state === 'absent') return state
  // Another video may be there, which this one may not replace.
  if (upload.state === 'refused') return state === 'pending' ? 'failed' : state
  return upload.state === 'waiting' ? 'uploading' : upload.state
}

/** The first take that is to be recorded; -1 when each is on the server or on its way. */
export const openTakeOf = (examinee: TestRoomStudent, recorder: RecorderState = { state: 'idle' }) =>
  examinee.isRecorded.findIndex((_, take) => needsRecording(takeState(examinee, take, recorder)))
