/*
 * Pins down the rules for album videos, typed scores, track names and examinee counts with tables
 * of inputs and expected results, many of them right at a limit.
 */
import { expect, it } from 'vitest'
import { problemOfVideo } from './albumVideo'
import { countExaminees, problemOfScore, trackText } from './scores'

// 209,715,200 bytes are exactly the 200 * 1024 * 1024 allowed, and one more is refused. With the
// tolerance of 2 s a limit of 60 admits 62 but not 62.1. A missing or empty limit parses to NaN,
// which no length exceeds.
it.each([
  [209_715_200, 60, '60', undefined],
  [209_715_201, 61, 60, '文件过大'],
  [1, 62, '60', undefined],
  [1, 62.1, '60', '视频时长超过限制'],
  [1, 9999, undefined, undefined],
  [1, 9999, '', undefined],
  [1, Infinity, 60, undefined],
])('a video of %d bytes and %d s under the limit %j: %s', (size, seconds, limit, problem) => {
  expect(problemOfVideo(size, seconds, limit)).toBe(problem)
})

// Number would read '0x10' and '1e1' as 16 and 10, but only plain decimals count as scores.
it.each([
  [['0', '100', '85.5'], undefined],
  [['', '八十', '0x10', '1e1', '.'], '请输入分数'],
  [['100.5', '-1'], '评分必须在0到100之间'],
])('the scores %j: %s', (scores, problem) => {
  expect(scores.map(problemOfScore)).toEqual(scores.map(() => problem))
})

it.each([
  [{ show_track: 0, Track1: 'A', Track2: 'B' }, 'A，B'],
  [{ show_track: 7, Track1: 'A' }, 'A'],
  [{ show_track: 1, Track1: 'A', choose_Track: 'B/C大调' }, 'B/C大调'],
  [{ show_track: 2, choose_Track: '3' }, '曲目3'],
  [{ show_track: 2, Track1: 'A' }, '未知曲目'],
])('names the track %j', (track, text) => {
  expect(trackText({ Track1: '', Track2: '', choose_Track: '', ...track })).toBe(text)
})

// The second examinee has no video but is absent, so it counts as absent and not as waiting.
it('counts an absent examinee with every video twice, and one with half of them as waiting', () => {
  expect(
    countExaminees([
      { isAbsence: 1, isRecorded: [1], videoUrl: ['a'] },
      { isAbsence: 1, isRecorded: [0], videoUrl: [''] },
      { isAbsence: 0, isRecorded: [1, 0], videoUrl: ['a', ''] },
    ]),
  ).toEqual({ recorded: 1, waiting: 1, absent: 2 })
})
