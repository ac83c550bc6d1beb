/*
 * Builds the sight-singing exercises, keyed by a path of names joined with hyphens. The scale
 * exercises are computed from the `scales` table, two for each row; the drills and melodies are
 * written out by hand. Both end up in one record, where a hand-written entry would replace a
 * computed one with the same key, and two rows of `scales` with the same point would also leave
 * only the later one.
 */
import { readPitch, writePitch, type Pitch } from '../../../media/notation/music'
import type { Score } from '../../../media/notation/score'
import { scaleOf, type Mode } from '../../../media/notation/theory'

/** Something to sing from the page. */
export interface Exercise {
  title: string
  level: 1 | 2 | 3 | 4 | 5
  /**
   * Scales and short drills carry no metre; only pieces made by `melody` set one.
   */
  score: Score
  /**
   * Left out for scales and drills; `melody` fills in 84 unless told otherwise.
   */
  bpm?: number
}

/** The first note, the signature and the mode of every scale that is sung, by knowledge point. */
const scales: [point: string, tonic: string, key: number, mode: Mode][] = [
  ['大调式-自然大调-C大调', 'c4', 0, '自然大调'],
  ['大调式-自然大调-G大调', 'g4', 1, '自然大调'],
  ['大调式-自然大调-F大调', 'f4', -1, '自然大调'],
  ['大调式-自然大调-D大调', 'd4', 2, '自然大调'],
  ['大调式-自然大调-降B大调', 'bb3', -2, '自然大调'],
  ['大调式-和声大调-C大调', 'c4', 0, '和声大调'],
  ['大调式-和声大调-G大调', 'g4', 1, '和声大调'],
  ['小调式-自然小调-a小调', 'a3', 0, '自然小调'],
  ['小调式-自然小调-e小调', 'e4', 1, '自然小调'],
  ['小调式-自然小调-d小调', 'd4', -1, '自然小调'],
  ['小调式-和声小调-a小调', 'a3', 0, '和声小调'],
  ['小调式-和声小调-e小调', 'e4', 1, '和声小调'],
  ['小调式-和声小调-d小调', 'd4', -1, '和声小调'],
  ['小调式-旋律小调-a小调', 'a3', 0, '旋律小调'],
  ['小调式-旋律小调-e小调', 'e4', 1, '旋律小调'],
  ['民族调式-五声音阶-C宫调式', 'c4', 0, '宫调式'],
  ['民族调式-五声音阶-D商调式', 'd4', 0, '商调式'],
  ['民族调式-五声音阶-E角调式', 'e4', 0, '角调式'],
  ['民族调式-五声音阶-G徵调式', 'g4', 0, '徵调式'],
  ['民族调式-五声音阶-A羽调式', 'a3', 0, '羽调式'],
]

/**
 * Writes the tones without lengths or inner bar lines and closes with a double bar. No metre is
 * set, since the run of notes is not divided into bars.
 */
const sing = (tones: Pitch[], key: number): Score => ({ notes: `${tones.map(writePitch).join(' ')} ||`, key })

/** Up and down; the melodic minor comes down as the natural one. */
function wholeScale(tonic: Pitch, mode: Mode) {
  // The first tone after reversing is the top one, already sung at the end of the way up, so it is
  // dropped to avoid singing it twice. Only 旋律小调 changes its mode on the way down; the others
  // return by the same tones.
  const down = scaleOf(tonic, mode === '旋律小调' ? '自然小调' : mode)
    .reverse()
    .slice(1)
  return [...scaleOf(tonic, mode), ...down]
}

/**
 * Pairs each tone with the one two places further on: cutting off the first two makes `place`
 * point at the lower partner. C D E F G gives C E, D F, E G. In a five-tone scale the leap is not
 * always a third: C D E G A gives C E, D G, E A.
 */
const inThirds = (scale: Pitch[]) => scale.slice(2).flatMap((tone, place) => [scale[place]!, tone])

const scaleExercises = scales.map(([point, tonicText, key, mode]): [string, Exercise[]] => {
  const tonic = readPitch(tonicText)
  // Takes the last part of the path and adds the first two characters of the mode, so that the
  // kinds of one key stay apart: "大调式-自然大调-G大调" becomes "G大调（自然）". Modes ending in 调式 are already
  // named by the path, as in "C宫调式", and get no addition.
  const name = `${point.split('-').at(-1)}${mode.endsWith('调式') ? '' : `（${mode.slice(0, 2)}）`}`
  // The path gets the same leading names as the other scale points. Any signature, sharp or flat,
  // makes the plain scale level 2, as -1 is truthy as well; only a key of 0 gives level 1.
  return [
    `调式音阶和模唱-调式音阶-${point}`,
    [
      { title: `${name}音阶上下行`, level: key ? 2 : 1, score: sing(wholeScale(tonic, mode), key) },
      { title: `${name}音阶隔一音进行`, level: 3, score: sing(inThirds(scaleOf(tonic, mode)), key) },
    ],
  ]
})

/**
 * The key is the number of sharps, or of flats when negative. Every bar in `notes` has to fill
 * `time`, the first and last included: in 6/8, "b4/4 a4/8 g4/4 d4/8" makes 2 + 1 + 2 + 1 eighths.
 */
const melody = (
  title: string,
  level: Exercise['level'],
  time: string,
  key: number,
  notes: string,
  bpm = 84,
): Exercise => ({ title, level, bpm, score: { notes, time, key } })

/**
 * A note is a letter, an accidental, an octave and a length; a dot lengthens it, and three notes
 * marked "8t" fill one quarter. Accidentals are written out even when the signature already has
 * them: f#4 under one sharp, bb4 under one flat. Leaving the sign out would mean the natural note.
 * Entries without `time` use bar lines only to group the tones of an interval or chord, so their
 * bars need not add up to a metre.
 */
const melodies: Record<string, Exercise[]> = {
  '调式音阶和模唱-模唱-音程-旋律音程-大小三度': [
    { title: '大三度与小三度', level: 1, score: { notes: 'c4 e4 | d4 f4 | e4 g4 | f4 a4 ||' } },
    { title: '下行的三度', level: 2, score: { notes: 'a4 f4 | g4 e4 | f4 d4 | e4 c4 ||' } },
  ],
  '调式音阶和模唱-模唱-音程-旋律音程-纯四纯五度': [
    { title: '纯四度与纯五度', level: 2, score: { notes: 'c4 f4 | c4 g4 | d4 g4 | d4 a4 ||' } },
    { title: '五度回到主音', level: 2, score: { notes: 'g4 c4 | a4 d4 | c5 g4 | c5 f4 ||' } },
  ],
  '调式音阶和模唱-模唱-音程-旋律音程-大小六度': [
    { title: '大六度与小六度', level: 3, score: { notes: 'c4 a4 | e4 c5 | d4 b4 | f4 d5 ||' } },
  ],
  '调式音阶和模唱-模唱-和弦-三和弦-大小三和弦': [
    { title: '大三和弦分解', level: 2, score: { notes: 'c4 e4 g4 e4 c4 | f4 a4 c5 a4 f4 ||' } },
    { title: '小三和弦分解', level: 2, score: { notes: 'd4 f4 a4 f4 d4 | a3 c4 e4 c4 a3 ||' } },
  ],
  '调式音阶和模唱-模唱-和弦-三和弦-增减三和弦': [
    { title: '减三和弦分解', level: 4, score: { notes: 'b3 d4 f4 d4 b3 ||' } },
    { title: '增三和弦分解', level: 4, score: { notes: 'c4 e4 g#4 e4 c4 ||' } },
  ],
  '调式音阶和模唱-模唱-旋律-大调旋律-C大调': [
    melody(
      '清晨的台阶',
      1,
      '2/4',
      0,
      'c4/4 d4/4 | e4/8 f4/8 g4/4 | a4/8 g4/8 f4/8 e4/8 | d4/2 | e4/4 f4/4 | g4/8 a4/8 b4/4 | c5/4 g4/8 b4/8 | c5/2 ||',
    ),
    melody(
      '小船',
      2,
      '3/4',
      0,
      'g4/4 e4/4 c4/4 | d4/2 f4/4 | e4/4 g4/4 c5/4 | b4/2. | a4/4 f4/4 a4/4 | g4/2 e4/4 | d4/4 e4/4 b3/4 | c4/2. ||',
    ),
  ],
  '调式音阶和模唱-模唱-旋律-大调旋律-G大调': [
    melody(
      '风筝',
      2,
      '4/4',
      1,
      'g4/4 b4/4 d5/4 b4/4 | c5/8 b4/8 a4/8 g4/8 a4/2 | b4/4. c5/8 d5/4 e5/4 | d5/4 f#4/4 g4/2 ||',
    ),
  ],
  '调式音阶和模唱-模唱-旋律-小调旋律-a小调': [
    melody(
      '秋日',
      2,
      '3/4',
      0,
      'a4/4 e4/4 a4/4 | b4/4 c5/2 | d5/4 c5/4 b4/4 | e4/2. | f4/4 a4/4 d5/4 | c5/4 b4/4 a4/4 | g#4/4 b4/4 e4/4 | a4/2. ||',
    ),
  ],
  '视唱训练-级进与三度': [
    melody(
      '石子路',
      1,
      '2/4',
      0,
      'e4/4 d4/4 | c4/8 d4/8 e4/4 | f4/8 e4/8 d4/8 f4/8 | e4/2 | g4/4 e4/4 | f4/8 d4/8 b3/4 | c4/8 e4/8 d4/8 b3/8 | c4/2 ||',
    ),
    melody(
      '院子里',
      1,
      '4/4',
      1,
      'g4/4 a4/4 b4/4 g4/4 | a4/8 b4/8 c5/4 b4/2 | d5/4 b4/4 c5/4 a4/4 | b4/8 a4/8 f#4/4 g4/2 ||',
    ),
  ],
  '视唱训练-四五度跳进': [
    melody('号角', 2, '4/4', -1, 'f4/4 c5/4 a4/4 f4/4 | bb4/4 f4/4 c5/2 | d5/4 g4/4 c5/4 e4/4 | f4/1 ||'),
    melody(
      '山谷回声',
      3,
      '3/4',
      2,
      'd4/4 a4/4 f#4/4 | g4/4 d5/2 | c#5/4 a4/4 e4/4 | f#4/2. | b4/4 e4/4 g4/4 | a4/4 d5/4 f#4/4 | e4/4 a4/4 c#4/4 | d4/2. ||',
    ),
  ],
  '视唱训练-附点节奏': [
    melody(
      '行进',
      2,
      '4/4',
      0,
      'c4/4. d4/8 e4/4 g4/4 | a4/8. g4/16 f4/4 e4/2 | f4/4. e4/8 d4/4 b4/4 | c5/8. b4/16 g4/4 c4/2 ||',
      96,
    ),
    melody(
      '远方的信',
      3,
      '3/4',
      -1,
      'a4/4. g4/8 f4/4 | bb4/4. a4/8 g4/4 | c5/8. a4/16 f4/4 d4/4 | e4/2. | d4/4. e4/8 f4/4 | g4/8. a4/16 bb4/4 d5/4 | c5/4. bb4/8 e4/4 | f4/2. ||',
    ),
  ],
  '视唱训练-切分节奏': [
    melody(
      '跳绳',
      3,
      '2/4',
      1,
      'g4/8 b4/4 g4/8 | a4/8 c5/4 a4/8 | b4/8 d5/4 b4/8 | a4/2 | e4/8 g4/4 e4/8 | f#4/8 a4/4 d5/8 | c5/8 a4/4 f#4/8 | g4/2 ||',
      96,
    ),
  ],
  '视唱训练-三连音': [
    melody(
      '浪花',
      4,
      '2/4',
      -1,
      'f4/8t g4/8t a4/8t c5/4 | bb4/8t a4/8t g4/8t a4/4 | d5/8t c5/8t bb4/8t a4/8 g4/8 | f4/2 ||',
    ),
    melody(
      '转圈',
      4,
      '3/4',
      0,
      'e4/4 g4/8t f4/8t e4/8t d4/4 | c4/4 e4/4 a4/4 | g4/8t a4/8t b4/8t c5/4 e4/4 | d4/2. | f4/4 a4/8t g4/8t f4/8t e4/4 | d4/4 b3/4 g4/4 | c4/2. ||',
    ),
  ],
  '视唱训练-八六拍': [
    melody(
      '摇篮',
      3,
      '6/8',
      1,
      'b4/4 a4/8 g4/4 d4/8 | e4/8 g4/8 c5/8 b4/4. | a4/4 b4/8 c5/4 e4/8 | d4/4. f#4/4. | g4/8 b4/8 d5/8 c5/4 a4/8 | g4/4. d4/4. | e4/8 f#4/8 g4/8 a4/4 f#4/8 | g4/2. ||',
      120,
    ),
  ],
  '视唱训练-民族调式': [
    melody(
      '采茶',
      2,
      '2/4',
      0,
      'g4/8 a4/8 c5/4 | d5/8 c5/8 a4/4 | g4/8 e4/8 g4/8 a4/8 | d4/2 | e4/8 g4/8 a4/4 | c5/8 a4/8 g4/8 e4/8 | d4/8 e4/8 a4/4 | g4/2 ||',
    ),
    melody(
      '草原的傍晚',
      3,
      '4/4',
      0,
      'a3/4 c4/8 d4/8 e4/2 | g4/4 a4/8 g4/8 e4/2 | d4/8 e4/8 g4/4 e4/8 d4/8 c4/4 | d4/8 c4/8 g3/4 a3/2 ||',
      66,
    ),
  ],
  '历年真题-2025年-初试旋律': [
    melody(
      '初试旋律',
      3,
      '2/4',
      2,
      'd4/8 f#4/8 a4/4 | b4/8 a4/8 g4/8 f#4/8 | e4/8. f#4/16 g4/8 b4/8 | a4/2 | d5/8 c#5/8 b4/4 | a4/8 g4/8 f#4/8 d4/8 | e4/8. g4/16 c#4/8 e4/8 | d4/2 ||',
    ),
  ],
  '历年真题-2025年-复试旋律': [
    melody(
      '复试旋律',
      5,
      '3/4',
      -2,
      'g4/4 bb4/8 a4/8 g4/8 f#4/8 | g4/4 d5/2 | eb5/8. d5/16 c5/4 a4/4 | bb4/2. | c5/8t bb4/8t a4/8t g4/4 eb4/4 | d4/4 f#4/4 a4/4 | c5/8 a4/8 f#4/8 d4/8 a4/4 | g4/2. ||',
      76,
    ),
  ],
  '历年真题-2024年-初试旋律': [
    melody(
      '初试旋律',
      3,
      '4/4',
      -1,
      'f4/4 a4/8 c5/8 d5/4 c5/4 | bb4/8 a4/8 g4/4 a4/2 | d4/4 f4/8 a4/8 g4/4 bb4/4 | a4/8 g4/8 e4/4 f4/2 ||',
    ),
  ],
  '历年真题-2024年-复试旋律': [
    melody(
      '复试旋律',
      4,
      '6/8',
      0,
      'a4/8 g#4/8 a4/8 c5/4 b4/8 | a4/4. e4/4. | f4/8 a4/8 d5/8 c5/4 a4/8 | g#4/4. b4/4. | c5/8 b4/8 a4/8 e5/4 d5/8 | c5/8 a4/8 f4/8 d4/4. | e4/4 g#4/8 b4/4 g#4/8 | a4/2. ||',
      112,
    ),
  ],
}

/** Exercises by knowledge point; a point's name leads from its subject to the finest level. */
export const exercises: Record<string, Exercise[]> = { ...Object.fromEntries(scaleExercises), ...melodies }
