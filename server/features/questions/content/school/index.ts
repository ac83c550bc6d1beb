import type { Chapters } from '../question'
import { intervals, notation, rhythm } from './basics'
import { chords, keys } from './harmony'
import { hearing } from './hearing'
import { analysis, pentatonic, terms } from './modes'

/** What a school releases to its own students beside the general bank. */
export const school: Record<string, Chapters> = {
  乐理: {
    音与记谱法: notation,
    音值与节拍: rhythm,
    音程: intervals,
    和弦: chords,
    大小调与调号: keys,
    民族调式: pentatonic,
    调式分析与移调: analysis,
    音乐术语与记号: terms,
  },
  练耳: hearing,
}
