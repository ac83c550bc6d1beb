/*
 * Contains two lists, one on naming chords and their inversions and one on finding keys and scale
 * forms. Chord questions work from the distances above the root, key questions from the signature
 * or from altered degrees. Staff examples give exact spellings, and the answers depend on those
 * spellings as well as on the sound.
 */
import type { Question } from '../question'

/**
 * The lowest note decides the inversion, not the order in which the chord is named. f#4+a4+d5
 * stacks in thirds as D, F sharp, A, so its bass is the third and the answer is B, first
 * inversion. Seventh chord names give the triad first and the seventh second: D–F sharp–A–C is a
 * major triad with a minor seventh, hence 大小七和弦, answer D.
 */
export const chords: Question[] = [
  { stem: 'F–A–C 构成的和弦是', options: ['大三和弦', '小三和弦', '增三和弦', '减三和弦'], answer: 'A', level: 1, why: 'F–A 是大三度，F–C 是纯五度。' },
  { stem: 'E–G–B 构成的和弦是', options: ['增三和弦', '大三和弦', '减三和弦', '小三和弦'], answer: 'D', level: 1, why: 'E–G 是小三度，E–B 是纯五度。' },
  { stem: 'A–♯C–♯E 构成的和弦是', options: ['大三和弦', '减三和弦', '增三和弦', '小三和弦'], answer: 'C', level: 3, why: '两个大三度叠置。' },
  { stem: 'D–♯F–A–C 构成的七和弦是', options: ['小小七和弦', '减小七和弦', '大大七和弦', '大小七和弦'], answer: 'D', level: 3, why: '大三和弦加小七度，是 G 大调的属七和弦。' },
  { stem: '谱例中的和弦是', options: ['小三和弦', '大三和弦', '减三和弦', '增三和弦'], answer: 'A', level: 1, score: { notes: 'g4+bb4+d5' }, why: 'G–♭B 是小三度，G–D 是纯五度。' },
  { stem: '谱例中的三和弦是', options: ['原位', '第一转位', '第二转位', '第三转位'], answer: 'B', level: 3, score: { notes: 'f#4+a4+d5' }, why: '根音是 D，低音 ♯F 是三音。' },
  { stem: '谱例中的和弦是', options: ['大大七和弦', '大小七和弦', '小大七和弦', '小小七和弦'], answer: 'A', level: 4, score: { notes: 'f4+a4+c5+e5' }, why: '大三和弦加大七度。' },
  { stem: '谱例中的七和弦是', options: ['原位', '第一转位', '第二转位', '第三转位'], answer: 'B', level: 4, score: { notes: 'c#4+e4+g4+a4' }, why: '根音是 A，低音 ♯C 是三音，即五六和弦。' },
  { stem: '以 G 为五音的大三和弦是', options: ['G–B–D', '♭E–G–♭B', 'E–G–B', 'C–E–G'], answer: 'D', level: 2, why: 'G 下方纯五度是 C。' },
  { stem: '下面哪一个谱例是增三和弦？', options: [{ notes: 'f4+a4+c#5' }, { notes: 'e4+g4+b4' }, { notes: 'g4+b4+d5' }, { notes: 'a4+c5+eb5' }], answer: 'A', level: 3, why: 'F–A 和 A–♯C 都是大三度。' },
  { stem: '大三和弦的第二转位又叫', options: ['六和弦', '四六和弦', '五六和弦', '三四和弦'], answer: 'B', level: 2, why: '从低音算起，上方有四度和六度。' },
  { stem: '自然大调中，属于小三和弦的有', options: ['第二级', '第三级', '第五级', '第六级'], answer: 'ABD', level: 4, why: '第一、四、五级是大三和弦，第二、三、六级是小三和弦，第七级是减三和弦。' },
]

/**
 * With key -4 the flats are B, E, A and D; the second to last, A flat, names the major key, answer
 * C. That shortcut needs at least two flats, so F major is explained by its fourth degree instead.
 * In the G harmonic major scale f#5 repeats the signature, and eb5 is the lowered sixth that
 * decides the answer.
 */
export const keys: Question[] = [
  { stem: 'F 大调的调号是', options: ['一个升号', '一个降号', '两个降号', '没有升降号'], answer: 'B', level: 1, why: 'F 大调的第四级是 ♭B。' },
  { stem: '两个升号的大调是', options: ['G 大调', 'A 大调', 'D 大调', 'E 大调'], answer: 'C', level: 1, why: '最后一个升号 ♯C 是导音，高半音就是主音 D。' },
  { stem: '两个降号的小调是', options: ['g 小调', 'c 小调', 'd 小调', 'f 小调'], answer: 'A', level: 2, why: '两个降号是 ♭B 大调，它的关系小调是 g 小调。' },
  { stem: '谱例的调号属于哪一个大调？', options: ['A 大调', 'E 大调', 'B 大调', '♭A 大调'], answer: 'B', level: 2, score: { notes: '', key: 4 }, why: '最后一个升号是 ♯D，高半音是 E。' },
  { stem: '谱例的调号属于哪一个大调？', options: ['♭E 大调', '♭B 大调', '♭A 大调', '♭D 大调'], answer: 'C', level: 3, score: { notes: '', key: -4, clef: 'bass' }, why: '倒数第二个降号是 ♭A。' },
  { stem: '谱例的调号属于哪一个小调？', options: ['c 小调', 'g 小调', 'f 小调', '♭e 小调'], answer: 'A', level: 3, score: { notes: '', key: -3 }, why: '三个降号是 ♭E 大调，它的关系小调是 c 小调。' },
  { stem: '谱例的音阶是', options: ['D 自然大调', 'd 自然小调', 'd 和声小调', 'd 旋律小调'], answer: 'C', level: 3, score: { notes: 'd4 e4 f4 g4 a4 bb4 c#5 d5', key: -1 }, why: '第七级升高，第六级不变。' },
  { stem: '谱例的音阶是', options: ['G 和声大调', 'G 自然大调', 'g 和声小调', 'g 旋律小调'], answer: 'A', level: 5, score: { notes: 'g4 a4 b4 c5 d5 eb5 f#5 g5', key: 1 }, why: '和声大调把第六级降低半音。' },
  { stem: '自然大调中，半音位于', options: ['第二、三级和第五、六级之间', '第三、四级和第七、八级之间', '第三、四级和第六、七级之间', '第一、二级和第七、八级之间'], answer: 'B', level: 2, why: '其余相邻各级都是全音。' },
  { stem: '大小调中被称为“正音级”的有', options: ['第一级', '第二级', '第四级', '第五级'], answer: 'ACD', level: 3, why: '主音、下属音和属音最能说明调式的特征。' },
  { stem: 'E 大调的关系小调是', options: ['e 小调', 'b 小调', '♯f 小调', '♯c 小调'], answer: 'D', level: 3, why: 'E 下方小三度是 ♯C。' },
  { stem: '与 ♭D 大调等音的调是', options: ['D 大调', '♯D 大调', '♯C 大调', 'C 大调'], answer: 'C', level: 4, why: '五个降号的 ♭D 大调与七个升号的 ♯C 大调音高相同。' },
  { stem: '下列各调中，用降号记谱的有', options: ['g 小调', '♭A 大调', 'e 小调', 'A 大调'], answer: 'AB', level: 2, why: 'g 小调两个降号，♭A 大调四个降号。' },
]
