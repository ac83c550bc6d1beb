import { ReviewState } from '@contract/courses'

const { draft, pending, published, rejected, offline } = ReviewState

interface ReviewStep {
  state: number
  label: string
  color: string
  button: string
  /** The state that the button asks for, and the word for it in questions and toasts. */
  target: number
  action: string
}

/** In the order of the tabs. */
export const reviewStates: ReviewStep[] = [
  { state: published, label: '已发布', color: 'text-success', button: '下架视频', target: draft, action: '下架视频' },
  { state: draft, label: '草稿', color: 'text-mute', button: '提交审核', target: pending, action: '提交审核' },
  { state: pending, label: '待审核', color: 'text-gold-dark', button: '取消审核', target: draft, action: '取消审核' },
  {
    state: rejected,
    label: '审核不通过',
    color: 'text-accent',
    button: '重新提交',
    target: pending,
    action: '重新提交审核',
  },
  { state: offline, label: '已下架', color: 'text-mute', button: '重新审核', target: pending, action: '重新审核' },
]

export const reviewStateOf = (isPublish: number) => reviewStates.find(({ state }) => state === isPublish)
