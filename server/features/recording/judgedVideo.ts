import { VIDEO_REPLACED } from '@contract/judgedVideo'
import { refuse } from '../../kernel/endpoint'

/** Either is empty when there is nothing to compare: an older app, or a video that has been deleted since. */
export function refuseIfReplaced(judged: string, present: string) {
  if (judged && present && judged !== present) refuse('考生的视频已更换，请观看新视频后再提交', VIDEO_REPLACED)
}
