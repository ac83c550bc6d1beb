import { videoRefusals } from '@contract/school/rooms'
import { nameOf } from '../../kernel/accounts'
import { localMinute } from '../../kernel/clock'
import { refuse } from '../../kernel/endpoint'
import { uploadAt } from '../../kernel/uploads'
import { scoresOf } from './examinees'
import type { examineeVideos } from './tables'
import { videosOf } from './videos'

type Video = typeof examineeVideos.$inferSelect

function describe({ address }: Video) {
  const upload = uploadAt(address)
  return upload ? `（${nameOf(upload.owner)}于${localMinute(upload.createdAt)}上传）` : ''
}

/**
 * Whether the take holds this very recording, whose answer may have been lost. Refuses to overwrite another one, unless
 * it is one that the invigilator has recorded anew, of an examinee without scores.
 */
export function hasArrived(
  { examineeId, take, recordingID }: Pick<Video, 'examineeId' | 'take' | 'recordingID'>,
  mayReplace: (former: Video) => boolean,
) {
  const former = videosOf(examineeId).find((video) => video.take === take)
  if (!former) return false
  if (recordingID && recordingID === former.recordingID) return true
  if (scoresOf(examineeId).length) refuse('该考生已评分，不能更换视频', videoRefusals.isScored)
  if (!mayReplace(former)) refuse(`该考生已有视频${describe(former)}，没有被覆盖`, videoRefusals.hasVideo)
  return false
}
