/*
 * Supplies multiple-choice questions on naming, inverting and classifying intervals. A letter in
 * answer stands for a position in options, A being the first, so reordering options means
 * rewriting the letters. In score.notes a plus sign joins notes that sound together, and clef
 * changes only how they are read.
 */
import type { Question } from '../question'

/**
 * An interval needs both its letter distance and its semitones. f4+g#4 spans two letters and three
 * semitones, so it is an augmented second, answer D, although 小三度 among its options has the same
 * size. Respelling G sharp as A flat would make that option right. Several entries share the stem
 * 谱例中的音程是, so the stem alone does not identify a question.
 */
export const intervals: Question[] = [
  { stem: '由 C 向上到 E 构成的音程是', options: ['小三度', '大三度', '纯四度', '增二度'], answer: 'B', level: 1, why: 'C、D、E 是三度，含两个全音，为大三度。' },
  { stem: '由 D 向上到 F 构成的音程是', options: ['大三度', '减三度', '小三度', '大二度'], answer: 'C', level: 1, why: 'D 到 F 含一个全音和一个半音，为小三度。' },
  { stem: '谱例中的音程是', options: ['减五度', '纯四度', '纯五度', '小六度'], answer: 'C', level: 1, score: { notes: 'g4+d5' }, why: 'g¹ 到 d² 是五度，含七个半音，为纯五度。' },
  { stem: '谱例中的音程是', options: ['小六度', '大六度', '增五度', '小七度'], answer: 'A', level: 2, score: { notes: 'e4+c5' }, why: 'e¹ 到 c² 是六度，含八个半音，为小六度。' },
  { stem: '谱例中的音程是', options: ['增四度', '减五度', '纯四度', '大三度'], answer: 'A', level: 2, score: { notes: 'f4+b4' }, why: '自然音中只有 F–B 是增四度，含三个全音。' },
  { stem: '谱例中的音程是', options: ['大七度', '减八度', '增六度', '小七度'], answer: 'D', level: 3, score: { notes: 'a3+g4', clef: 'alto' }, why: '先按中音谱号读出 a 和 g¹，七度含十个半音，为小七度。' },
  { stem: '谱例中的音程是', options: ['小三度', '大二度', '大三度', '增二度'], answer: 'D', level: 3, score: { notes: 'f4+g#4' }, why: 'F 到 G 是二度，升高 G 后含三个半音，为增二度；它听起来像小三度。' },
  { stem: '谱例中的音程是', options: ['减七度', '大六度', '小七度', '增六度'], answer: 'A', level: 4, score: { notes: 'c#4+bb4' }, why: 'C 到 B 是七度，♯C 到 ♭B 含九个半音，为减七度。' },
  { stem: '大三度转位后是', options: ['大六度', '小三度', '小六度', '减六度'], answer: 'C', level: 2, why: '转位前后的度数相加等于九，大音程变成小音程。' },
  { stem: '增四度转位后是', options: ['减四度', '纯五度', '增五度', '减五度'], answer: 'D', level: 2, why: '四度转位成五度，增音程变成减音程。' },
  { stem: '下列音程中，属于不完全协和音程的有', options: ['大三度', '纯五度', '小六度', '大七度'], answer: 'AC', level: 3, why: '大小三度和大小六度是不完全协和音程；纯五度完全协和，大七度不协和。' },
  { stem: '下列音程中，属于极完全协和音程的有', options: ['纯一度', '纯四度', '纯五度', '纯八度'], answer: 'AD', level: 4, why: '纯一度和纯八度极完全协和；纯四度和纯五度为完全协和。' },
  { stem: '下面哪一个谱例是大六度？', options: [{ notes: 'c4+a4' }, { notes: 'e4+c5' }, { notes: 'd4+c5' }, { notes: 'f4+db5' }], answer: 'A', level: 3, why: 'c¹ 到 a¹ 是六度，含九个半音，为大六度。' },
  { stem: '以 ♭E 为根音，向上构成纯四度的音是', options: ['A 音', '♭B 音', '♯G 音', '♭A 音'], answer: 'D', level: 3, why: '♭E 到 ♭A 是四度，含五个半音。' },
  { stem: '以 ♯F 为冠音，向下构成大三度的音是', options: ['♯D 音', 'D 音', '♭D 音', 'E 音'], answer: 'B', level: 4, why: 'D 到 ♯F 含两个全音，为大三度。' },
  { stem: '下列音程中，与增四度等音的是', options: ['纯五度', '减四度', '减五度', '增三度'], answer: 'C', level: 5, why: '增四度与减五度都含六个半音。' },
  { stem: '下列各组音由低到高，构成大三度的有', options: ['C–E', 'D–F', 'F–A', 'B–D'], answer: 'AC', level: 2, why: 'D–F 和 B–D 都是小三度。' },
]
