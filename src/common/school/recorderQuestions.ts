/*
 * Words the confirmations before a new recording or a track choice, and returns what `showModal`
 * gives.
 */
import { showModal } from '@/shell/feedback'

export const confirmReRecord = (name: string) =>
  showModal({ title: '确认重录', content: `是否重新录制考生 ${name} 的视频？\n已选择的曲目将保持不变` })

export const confirmNewTake = (name: string) =>
  showModal({
    title: '确认重录',
    content: `是否重新录制考生 ${name} 的视频？\n刚才的录制会保留到新的录制上传为止`,
    confirmText: '重录',
  })

/**
 * With `former` 0 the text asks to choose a track, not to change one.
 */
export const confirmTrack = (former: number, track: number) =>
  showModal({
    title: '提示',
    content: former
      ? `是否将曲目${former}更改为曲目${track}？更改后将立即开始录制`
      : `是否选择曲目${track}？选择后将立即开始录制`,
  })
