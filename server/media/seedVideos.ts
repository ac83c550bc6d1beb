/*
 * Describes the sample videos as plain records that are computed once, when the module loads. One
 * helper derives the length, cover, address and file path from a name, a size and a tune, and two
 * exported lists are built with it. The tunes are shared arrays, so several records may point to
 * the same one.
 */
import { join } from 'node:path'
import { artworkPath, type ArtworkSubject } from './pictures/artwork'

const folder = join(import.meta.dirname, 'videos')

/** `tune` holds MIDI notes, two to a second. `npm run videos` makes the files from these records. */
function video(
  name: string,
  title: string,
  subject: ArtworkSubject,
  variant: number,
  [width, height]: [number, number],
  tune: number[],
) {
  // Sixteen notes last 16 / 2 + 1 = 9 seconds, and the 32 notes of 'scales' last 17. Name and size
  // go into both `address` and `path`, so changing either means that the file has to be made
  // again.
  return {
    title,
    width,
    height,
    tune,
    seconds: tune.length / 2 + 1,
    cover: artworkPath(subject, variant, width, height),
    address: `/static/videos/${name}_${width}-${height}.mp4`,
    path: join(folder, `${name}_${width}-${height}.mp4`),
  }
}

const upright: [number, number] = [360, 640]
const wide: [number, number] = [640, 360]

const ode = [64, 64, 65, 67, 67, 65, 64, 62, 60, 60, 62, 64, 62, 60, 60, 60]
const star = [60, 60, 67, 67, 69, 69, 67, 67, 65, 65, 64, 64, 62, 62, 60, 60]
const jasmine = [64, 64, 67, 69, 72, 72, 69, 67, 67, 69, 67, 67, 64, 62, 60, 60]
const canon = [76, 74, 72, 71, 69, 67, 69, 71, 72, 71, 69, 67, 65, 64, 62, 60]
/**
 * 'scales' plays this twice, the second time two semitones higher.
 */
const scale = [60, 62, 64, 65, 67, 69, 71, 72, 72, 71, 69, 67, 65, 64, 62, 60]
const triads = [60, 64, 67, 72, 60, 65, 69, 72, 62, 67, 71, 74, 72, 67, 64, 60]
const pentatonic = [69, 67, 64, 62, 64, 67, 69, 72, 74, 72, 69, 67, 64, 67, 69, 69]

/**
 * `toReversed` copies; `reverse` would also turn round the tune that the 'canon' record holds.
 */
export const seedVideos = [
  video('ode', '欢乐颂 · 钢琴练习', 'keys', 0, upright, ode),
  video('jasmine', '茉莉花 · 民乐小品', 'pipa', 2, upright, jasmine),
  video('canon', '卡农 · 每日一练', 'violin', 3, upright, canon),
  video('ink', '水墨山水 · 配乐', 'ink', 1, upright, pentatonic),
  video('stage', '剧目排练 · 伴奏', 'stage', 5, upright, triads),
  video('star', '小星星 · 视唱', 'score', 4, upright, star),
  video('flowers', '色彩静物 · 配乐', 'stillLife', 1, upright, canon.toReversed()),
]

/** Not served under their addresses, since courses that cost money show them. */
export const lessonVideos = [
  video('scales', '音阶与指法', 'keys', 1, wide, [...scale, ...scale.map((note) => note + 2)]),
  video('triads', '三和弦分解', 'score', 2, wide, [...triads, ...ode]),
  video('melody', '旋律与乐句', 'landscape', 4, wide, [...jasmine, ...pentatonic]),
]
