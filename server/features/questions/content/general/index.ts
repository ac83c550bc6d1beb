import type { Chapters } from '../question'
import { analysis } from './analysis'
import { chords } from './chords'
import { hearing } from './hearing'
import { intervals } from './intervals'
import { keys } from './keys'
import { notation } from './notation'
import { calligraphy, dance, english, painting } from './otherArts'
import { pentatonic } from './pentatonic'
import { rhythm } from './rhythm'
import { terms } from './terms'

/** The questions of each subject by knowledge point. */
export const general: Record<string, Chapters> = {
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
  英语: { 词汇与语法: english },
  美术: { 美术常识: painting },
  舞蹈: { 舞蹈常识: dance },
  书法: { 书法常识: calligraphy },
}
