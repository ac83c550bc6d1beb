/*
 * Holds questions on key signatures, related keys and minor scale forms. Where a staff is shown,
 * score.key counts sharps as positive and flats as negative, so -2 is B flat and E flat. The
 * reader then works from signature to tonic, or compares the altered degrees in a written scale.
 */
import type { Question } from '../question'

/**
 * Notes carry their accidentals even when the signature already has them. The E minor scale with
 * key 1 still writes f#4, while c#5 and d#5 are the raised sixth and seventh that make it melodic,
 * answer C. For near keys, D major has two sharps and B flat major two flats, a distance of four,
 * which leaves ABD.
 */
export const keys: Question[] = [
  { stem: 'G 大调的调号是', options: ['一个降号', '一个升号', '两个升号', '没有升降号'], answer: 'B', level: 1, why: 'G 大调的第七级是 ♯F。' },
  { stem: 'C 大调的关系小调是', options: ['c 小调', 'e 小调', 'a 小调', 'd 小调'], answer: 'C', level: 1, why: '关系小调的主音在大调主音下方小三度，调号相同。' },
  { stem: '谱例的调号属于哪一个大调？', options: ['F 大调', '♭E 大调', 'D 大调', '♭B 大调'], answer: 'D', level: 2, score: { notes: '', key: -2 }, why: '倒数第二个降号是 ♭B，它就是大调的主音。' },
  { stem: '升号在调号中出现的顺序是', options: ['B、E、A、D、G、C、F', 'F、C、G、D、A、E、B', 'F、G、A、B、C、D、E', 'C、G、D、A、E、B、F'], answer: 'B', level: 2, why: '升号按上行纯五度增加，降号的顺序正好相反。' },
  { stem: '和声小调把自然小调的第几级升高半音？', options: ['第三级', '第五级', '第六级', '第七级'], answer: 'D', level: 2, why: '升高第七级使它成为导音，与主音相距半音。' },
  { stem: '谱例的音阶是', options: ['a 自然小调', 'a 和声小调', 'a 旋律小调', 'A 自然大调'], answer: 'B', level: 2, score: { notes: 'a4 b4 c5 d5 e5 f5 g#5 a5' }, why: '第七级升高而第六级不变，第六级到第七级是增二度。' },
  { stem: '谱例的调号属于哪一个小调？', options: ['b 小调', 'e 小调', '♯f 小调', '♯c 小调'], answer: 'C', level: 3, score: { notes: '', key: 3 }, why: '三个升号是 A 大调，它的关系小调是 ♯f 小调。' },
  { stem: '谱例的音阶是', options: ['e 自然小调', 'e 和声小调', 'e 旋律小调', 'E 自然大调'], answer: 'C', level: 3, score: { notes: 'e4 f#4 g4 a4 b4 c#5 d#5 e5', key: 1 }, why: '旋律小调上行时升高第六级和第七级。' },
  { stem: '♭A 大调的属音是', options: ['♭D 音', '♭E 音', 'E 音', 'F 音'], answer: 'B', level: 3, why: '属音在主音上方纯五度。' },
  { stem: 'b 和声小调的导音是', options: ['A 音', '♯G 音', '♯A 音', '♭B 音'], answer: 'C', level: 3, why: '和声小调升高第七级，A 升高为 ♯A。' },
  { stem: 'D 大调的近关系调有', options: ['b 小调', 'A 大调', '♭B 大调', 'e 小调'], answer: 'ABD', level: 4, why: '近关系调的调号最多相差一个升降号；♭B 大调与 D 大调相差四个。' },
  { stem: '与 ♯F 大调等音的调是', options: ['♭G 大调', 'F 大调', '♭A 大调', 'G 大调'], answer: 'A', level: 4, why: '六个升号的 ♯F 大调与六个降号的 ♭G 大调音高相同。' },
  { stem: 'C 大调与它的同主音小调，调号相差', options: ['一个降号', '两个降号', '三个降号', '四个降号'], answer: 'C', level: 4, why: 'c 小调与 ♭E 大调共用三个降号。' },
  { stem: '五个降号的小调是', options: ['♭e 小调', 'f 小调', '♭b 小调', 'c 小调'], answer: 'C', level: 5, why: '五个降号是 ♭D 大调，它的关系小调是 ♭b 小调。' },
  { stem: '下列各调中，用升号记谱的有', options: ['E 大调', 'F 大调', 'b 小调', 'c 小调'], answer: 'AC', level: 2, why: 'E 大调四个升号，b 小调两个升号。' },
]
