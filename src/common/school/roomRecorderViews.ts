import type { TestRoomStudent } from '@contract/school/rooms'
import { isScored } from './examineeState'
import type { RecorderName, Recording } from './recorderSettings'
import type { TakeState } from './takeState'
import { chosenTracks, trackModeOf } from './tracks'

/** A tap on an examinee's row; `active` is whoever is being recorded. */
export interface RowTap {
  examinee: TestRoomStudent
  state: TakeState
  active?: Recording
}

/** What differs between the app's two recorders of a whole room. */
export interface RoomRecorderView {
  title: string
  recorder: RecorderName
  labels: { back: string; list: string; tasks: string }
  /** The three buttons stay while an examinee is recorded. */
  keepsButtons?: boolean
  /** Track numbers can be typed, and a finished examinee can be recorded anew. */
  isEditable?: boolean
  /** Seconds of recording before the stop button shows. */
  stopDelay: number
  /** Milliseconds from a saved track to the start. */
  startDelay: number
  trackFailure: string
  /** Why the examinee cannot be recorded now, if so. */
  startRefusal: (tap: RowTap) => string | undefined
  /** Why the track cannot be changed now, if so. */
  trackRefusal: (tap: RowTap) => string | undefined
}

export const SCORED_TEXT = '该考生已有评分，不能重录'

type TextsByState = Partial<Record<TakeState, string>>

const finalTexts: TextsByState = {
  absent: '该考生已缺考，不能录制',
  completed: '该考生已录制/上传视频，不能重复录制',
}

const busyTexts: TextsByState = {
  preparing: '该考生正在准备录制中',
  recording: '该考生正在录制中',
  compressing: '该考生视频正在压缩中，请稍候',
  uploading: '该考生视频正在上传中，请稍候',
}

const hasVideo = (state: TakeState) => ['compressing', 'uploading', 'completed'].includes(state)

export const currentView: RoomRecorderView = {
  title: '考试',
  recorder: 'current',
  labels: { back: '返回', list: '列表', tasks: '任务' },
  isEditable: true,
  stopDelay: 0,
  startDelay: 900,
  trackFailure: '保存失败，请重试',
  startRefusal({ examinee, state, active }) {
    if (finalTexts[state]) return finalTexts[state]
    if (!chosenTracks(examinee).length) return '请先选择曲目再开始录制'
    return busyTexts[state] ?? (active && '当前状态不允许录制')
  },
  trackRefusal({ state, active }) {
    if (active) return '录制过程中不能修改曲目'
    if (state === 'absent') return '缺考考生不能选择曲目'
    if (hasVideo(state)) return '该考生已录制/上传视频，不可修改曲目'
  },
}

export const oldView: RoomRecorderView = {
  title: '录制',
  recorder: 'old',
  labels: { back: '返回页面', list: '学生列表', tasks: '上传任务' },
  keepsButtons: true,
  stopDelay: 4,
  startDelay: 2000,
  trackFailure: '保存曲目选择失败，请重试',
  startRefusal({ examinee, state, active }) {
    if (finalTexts[state]) return finalTexts[state]
    if (trackModeOf(examinee) === 'picked' && !examinee.choose) return '请先选择考试曲目'
    if (hasVideo(state)) return '该考生视频等待上传'
    if (active) return active.ID === examinee.ID ? '该考生正在录制中' : `考生${active.testStudentName}正在录制中`
  },
  trackRefusal({ state, active }) {
    if (state === 'absent') return '缺考考生不可选择曲目'
    if (active) return '录制过程中不可切换曲目'
    if (hasVideo(state)) return '该考生已录制视频，不可修改曲目'
  },
}

export function reRecordRefusal({ state, examinee }: RowTap) {
  if (state === 'absent') return '缺考考生不能重录'
  if (busyTexts[state]) return '该考生正在处理中，请稍候'
  if (state !== 'completed') return '该考生尚未录制，无需重录'
  if (isScored(examinee)) return SCORED_TEXT
}
