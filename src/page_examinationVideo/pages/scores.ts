/*
 * Rules for showing and judging examinees: their counts by state, the name of their track and the
 * check of a typed score.
 */
import { isFullyRecorded } from '@/common/school/examineeState'
import { trackModeOf } from '@/common/school/tracks'
import type { TestRoomStudent, TrackInfo } from '@contract/school/rooms'

/**
 * Someone present whose videoUrl is missing or an empty list isn't counted as waiting.
 */
export const countExaminees = (examinees: Pick<TestRoomStudent, 'isAbsence' | 'isRecorded' | 'videoUrl'>[]) => ({
  recorded: examinees.filter(isFullyRecorded).length,
  waiting: examinees.filter(({ isAbsence, videoUrl }) => isAbsence !== 1 && videoUrl?.some((url) => !url)).length,
  absent: examinees.filter(({ isAbsence }) => isAbsence === 1).length,
})

export function trackText(track?: Pick<TrackInfo, 'show_track' | 'Track1' | 'Track2' | 'choose_Track'>) {
  // All three texts are prepared and the track's mode selects one; an empty text or no track ends
  // in 未知曲目.
  const text =
    track &&
    {
      fixed: [track.Track1, track.Track2].filter(Boolean).join('，'),
      picked: track.choose_Track,
      typed: track.choose_Track && `曲目${track.choose_Track}`,
    }[trackModeOf(track)]
  return text || '未知曲目'
}

export function problemOfScore(typed: string) {
  // Admits forms such as '85.5', '5.' and '.5'. The minus sign is let through so that '-1' gets
  // the message about the range.
  if (!/^-?(\d+\.?\d*|\.\d+)$/.test(typed)) return '请输入分数'
  return Number(typed) < 0 || Number(typed) > 100 ? '评分必须在0到100之间' : undefined
}
