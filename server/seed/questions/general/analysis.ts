/*
 * Multiple-choice questions on keys, modulation and transposition, listed from level 1 up to level
 * 5. Each record carries its options, the letter of the right one and an explanation, and some add
 * a score to be read.
 */
import type { Question } from '../question'

/**
 * The letter in `answer` counts through `options`: in the first question the major second stands
 * fourth, hence 'D'. Reordering options means changing the letter too. Options may also be scores,
 * as in the question that moves C–E–G up a whole tone. In `notes`, spaces separate successive
 * notes and `|` separates bars.
 */
export const analysis: Question[] = [
  { stem: '把旋律由 F 大调移到 G 大调，各音应移高', options: ['小二度', '纯四度', '小三度', '大二度'], answer: 'D', level: 1, why: '两个主音 F 与 G 相距大二度，其他各音随之移动。' },
  { stem: '关系大小调的共同点是', options: ['主音相同，调号不同', '属音相同', '主音和调号都相同', '调号相同，主音不同'], answer: 'D', level: 1, why: '如 C 大调与 a 小调，都没有升降号。' },
  { stem: '把 C 大调的旋律移到 D 大调，原来的 E 应写成', options: ['F 音', '♯F 音', 'G 音', '♯E 音'], answer: 'B', level: 2, why: 'E 是 C 大调的第三级，D 大调的第三级是 ♯F。' },
  { stem: '谱例旋律的调是', options: ['D 大调', 'b 小调', 'A 大调', 'G 大调'], answer: 'A', level: 2, score: { notes: 'd5/8 c#5/8 b4/8 a4/8 | g4/8 e4/8 d4/4 ||', key: 2, time: '2/4' }, why: '两个升号，旋律由主音 D 开始并落在 D 上。' },
  { stem: '谱例旋律的调是', options: ['a 和声小调', 'C 大调', 'a 自然小调', 'E 大调'], answer: 'A', level: 2, score: { notes: 'a4/8 g#4/8 a4/8 c5/8 | b4/8 g#4/8 a4/4 ||', time: '2/4' }, why: '没有升降号的调号，♯G 反复出现并进到 A，是升高的第七级。' },
  { stem: '乐曲短暂进入一个新调，不久又回到原调，这叫', options: ['移调', '转调', '离调', '变奏'], answer: 'C', level: 3, why: '新调没有得到巩固就回到原调，是离调。' },
  { stem: '把谱例移高大二度，得到', options: [{ notes: 'd4 f4 a4' }, { notes: 'd4 f#4 a4' }, { notes: 'db4 f4 ab4' }, { notes: 'e4 g#4 b4' }], answer: 'B', level: 3, score: { notes: 'c4 e4 g4' }, why: '每个音都升高一个全音，E 移高后是 ♯F。' },
  { stem: '用首调唱名法演唱 F 大调时，♭B 唱作', options: ['mi', 'fa', 'sol', 'si'], answer: 'B', level: 3, why: '♭B 是 F 大调的第四级。' },
  { stem: '降 B 调单簧管的乐谱上写着 C，实际发出的音是', options: ['C 音', 'A 音', '♭B 音', 'D 音'], answer: 'C', level: 4, why: '降 B 调乐器的实际音高比记谱低大二度。' },
  { stem: 'C 大调的旋律中连续出现 ♯F，并停在 G 上，说明它可能转到了', options: ['G 大调', 'F 大调', 'd 小调', '♭B 大调'], answer: 'A', level: 4, why: '♯F 是 G 大调的导音。' },
  { stem: 'F 调圆号的乐谱上写着 C，实际发出的音在它', options: ['上方纯四度', '下方纯五度', '下方大二度', '上方大二度'], answer: 'B', level: 5, why: 'F 调圆号的实际音高比记谱低纯五度，发出 F。' },
]
