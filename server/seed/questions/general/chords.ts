/*
 * Multiple-choice questions on triads and seventh chords: their quality, inversion, spelling and
 * resolution. Several entries share the same stem and differ only in their score and options, so
 * the stem alone doesn't identify a question.
 */
import type { Question } from '../question'

/**
 * A `+` joins notes that sound together, written from the lowest up, and the first one decides the
 * inversion: 'g4+c5+e5' has the root C over a low G, so it is the second inversion, option 'C'.
 * Spelling matters as well: G♯ to F is a diminished seventh, while A♭ to F would be a sixth on the
 * same keys. Two questions have several right options, 'ABC' and 'ACD', and count as multiple
 * choice through the length of `answer`. The last entry returns to level 2, so don't rely on the
 * list being sorted by level.
 */
export const chords: Question[] = [
  { stem: 'C–E–G 构成的和弦是', options: ['小三和弦', '减三和弦', '增三和弦', '大三和弦'], answer: 'D', level: 1, why: '根音到三音是大三度，三音到五音是小三度。' },
  { stem: 'D–F–A 构成的和弦是', options: ['大三和弦', '减三和弦', '小三和弦', '增三和弦'], answer: 'C', level: 1, why: '根音到三音是小三度，根音到五音是纯五度。' },
  { stem: '谱例中的和弦是', options: ['减三和弦', '小三和弦', '大三和弦', '增三和弦'], answer: 'A', level: 2, score: { notes: 'b4+d5+f5' }, why: '由两个小三度叠置而成，根音到五音是减五度。' },
  { stem: '谱例中的和弦是', options: ['大三和弦', '减三和弦', '小三和弦', '增三和弦'], answer: 'D', level: 2, score: { notes: 'c4+e4+g#4' }, why: '由两个大三度叠置而成，根音到五音是增五度。' },
  { stem: '大三和弦的第一转位又叫', options: ['四六和弦', '二和弦', '三四和弦', '六和弦'], answer: 'D', level: 2, why: '第一转位以三音为低音，低音到根音是六度。' },
  { stem: '以 ♭B 为根音的大三和弦是', options: ['♭B–♭D–F', '♭B–D–F', '♭B–D–♯F', 'B–D–F'], answer: 'B', level: 2, why: '♭B 到 D 是大三度，到 F 是纯五度。' },
  { stem: '谱例中的三和弦是', options: ['原位', '第一转位', '第二转位', '第三转位'], answer: 'C', level: 3, score: { notes: 'g4+c5+e5' }, why: '根音是 C，低音 G 是它的五音，所以是第二转位，即四六和弦。' },
  { stem: '以 ♯F 为三音的大三和弦，根音是', options: ['C 音', 'D 音', '♯D 音', 'E 音'], answer: 'B', level: 3, why: 'D–♯F–A 是大三和弦，♯F 是它的三音。' },
  { stem: '谱例中的和弦是', options: ['小小七和弦', '大大七和弦', '大小七和弦', '减小七和弦'], answer: 'C', level: 3, score: { notes: 'g4+b4+d5+f5' }, why: '大三和弦加上小七度，又叫属七和弦。' },
  { stem: '下面哪一个谱例是减三和弦？', options: [{ notes: 'c4+e4+g4' }, { notes: 'd4+f4+a4' }, { notes: 'e4+g4+bb4' }, { notes: 'f4+a4+c#5' }], answer: 'C', level: 3, why: 'E–G 和 G–♭B 都是小三度。' },
  { stem: '七和弦的第三转位又叫', options: ['五六和弦', '三四和弦', '二和弦', '四六和弦'], answer: 'C', level: 3, why: '七音在低音时，它与上方的根音构成二度。' },
  { stem: '谱例中的和弦是', options: ['减小七和弦', '减减七和弦', '小小七和弦', '大小七和弦'], answer: 'A', level: 4, score: { notes: 'b3+d4+f4+a4' }, why: '减三和弦加上小七度，又叫半减七和弦。' },
  { stem: '谱例中的七和弦是', options: ['原位', '第一转位', '第二转位', '第三转位'], answer: 'D', level: 4, score: { notes: 'f4+g4+b4+d5' }, why: '根音是 G，低音 F 是它的七音。' },
  { stem: '以 F 为五音的小三和弦是', options: ['♭B–D–F', 'B–D–F', '♭B–♭D–F', 'A–D–F'], answer: 'C', level: 4, why: 'F 下方纯五度是 ♭B，小三和弦的三音是 ♭D。' },
  { stem: '关于大小七和弦，下列说法正确的有', options: ['根音到三音是大三度', '三音到五音是小三度', '五音到七音是小三度', '根音到七音是大七度'], answer: 'ABC', level: 4, why: '它由大三度、小三度、小三度叠成，根音到七音是小七度。' },
  { stem: 'C 大调的属七和弦解决到主和弦时，七音 F 通常', options: ['上行到 G', '保持不动', '下行到 E', '上行到 A'], answer: 'C', level: 5, why: '属七和弦的七音倾向下行级进，导音 B 倾向上行到 C。' },
  { stem: '谱例中的和弦是', options: ['减小七和弦', '减减七和弦', '增大七和弦', '小大七和弦'], answer: 'B', level: 5, score: { notes: 'g#4+b4+d5+f5' }, why: '三个小三度叠置，根音到七音是减七度。' },
  { stem: '自然大调中，属于正三和弦的有', options: ['主和弦', '上主和弦', '下属和弦', '属和弦'], answer: 'ACD', level: 2, why: '第一、四、五级上的三和弦最能说明调性。' },
]
