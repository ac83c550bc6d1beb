import type { TestRoomStudent } from '@contract/school/rooms'

export type ExamineeState = 'absent' | 'completed' | 'pending'

type Examinee = Pick<TestRoomStudent, 'isAbsence' | 'isRecorded'>

export const examineeStateTexts: Record<ExamineeState, string> = {
  absent: '缺考',
  completed: '已完成',
  pending: '待录制',
}

export const takeNames = ['一', '二']

/** Follows the state of a take where there are two. */
export const takeSuffix = ({ isRecorded }: Examinee, take: number) => (isRecorded.length > 1 ? takeNames[take] : '')

export const isFullyRecorded = ({ isRecorded }: Examinee) => isRecorded.every((flag) => flag === 1)

export const hasRecording = ({ isRecorded }: Examinee) => isRecorded.includes(1)

/** From then on the server keeps the videos that the judges have seen. */
export const isScored = ({ scores }: Pick<TestRoomStudent, 'scores'>) => typeof scores === 'number'

/** The state of one take, counted from 0, or of all takes together. Absence wins. */
export function examineeState(examinee: Examinee, take?: number): ExamineeState {
  if (examinee.isAbsence === 1) return 'absent'
  const isDone = take === undefined ? isFullyRecorded(examinee) : examinee.isRecorded[take] === 1
  return isDone ? 'completed' : 'pending'
}
