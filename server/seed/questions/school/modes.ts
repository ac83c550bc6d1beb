/*
 * Holds three lists of music theory questions: pentatonic modes, keys and transposition, and
 * performance terms. The answer is written in letters that count the options from A, so 'AC' means
 * the first and third together, and moving an option means changing the letters too. Levels run
 * from 1 to 5. A stem that mentions 谱例 can't be answered without the score beside it, so the two
 * must stay together.
 */
import type { Question } from '../question'

/**
 * Most answers follow from finding the 宫 note, the lower end of the only major third in the scale.
 * For e4 g4 a4 b4 d5 that third is G–B, so G is 宫, and E, a minor third below it, makes the mode
 * 羽: option D. Notes spell out their accidentals even under a key signature, as bb4 does with key
 * -2.
 */
export const pentatonic: Question[] = [
  { stem: '五声调式中，商音相当于首调唱名的', options: ['do', 're', 'mi', 'sol'], answer: 'B', level: 1, why: '宫、商、角、徵、羽依次是 do、re、mi、sol、la。' },
  { stem: 'A 羽调式的宫音是', options: ['C 音', 'D 音', 'F 音', 'G 音'], answer: 'A', level: 2, why: '羽音在宫音下方小三度。' },
  { stem: 'D 徵调式的宫音是', options: ['F 音', 'G 音', 'A 音', 'C 音'], answer: 'B', level: 2, why: '徵音在宫音上方纯五度。' },
  { stem: 'B 角调式的宫音是', options: ['D 音', 'E 音', 'F 音', 'G 音'], answer: 'D', level: 3, why: '角音在宫音上方大三度。' },
  { stem: '以 ♭B 为宫的同宫系统中，商调式的主音是', options: ['C 音', 'D 音', 'F 音', 'G 音'], answer: 'A', level: 3, why: '商音在宫音上方大二度。' },
  { stem: '谱例的音阶是', options: ['G 宫调式', 'G 徵调式', 'G 商调式', 'G 羽调式'], answer: 'A', level: 2, score: { notes: 'g4 a4 b4 d5 e5 g5' }, why: 'G–B 是大三度，G 就是宫。' },
  { stem: '谱例的音阶是', options: ['E 角调式', 'E 商调式', 'E 徵调式', 'E 羽调式'], answer: 'D', level: 3, score: { notes: 'e4 g4 a4 b4 d5 e5' }, why: 'G–B 是大三度，G 为宫，E 在它下方小三度。' },
  { stem: '谱例的音阶是', options: ['C 宫调式', 'C 商调式', 'C 徵调式', 'C 羽调式'], answer: 'B', level: 4, score: { notes: 'c4 d4 f4 g4 bb4 c5', key: -2 }, why: '♭B–D 是大三度，♭B 为宫，C 在它上方大二度。' },
  { stem: '燕乐音阶在五声之外加入的偏音有', options: ['清角', '变徵', '变宫', '闰'], answer: 'AD', level: 5, why: '燕乐音阶含清角和闰，闰是降低的变宫。' },
  { stem: '以 G 为宫的五声音阶包含下列哪些音？', options: ['B 音', 'C 音', 'E 音', '♯F 音'], answer: 'AC', level: 2, why: '它由 G、A、B、D、E 组成。' },
]

/**
 * Options may be scores instead of text, as in the question that moves D–F–A up a minor third to
 * F–♭A–C, the fourth option and so D. A timed melody has to fill its bars: in 2/4 the first holds
 * four eighths, the second two eighths and a quarter. Its c#4 is what tells d minor from F major,
 * which shares the one flat.
 */
export const analysis: Question[] = [
  { stem: '把旋律由 C 大调移到 ♭E 大调，各音应移高', options: ['大二度', '纯四度', '大三度', '小三度'], answer: 'D', level: 2, why: 'C 到 ♭E 是小三度。' },
  { stem: '把谱例移高小三度，得到', options: [{ notes: 'f4 a4 c5' }, { notes: 'e4 g4 b4' }, { notes: 'f#4 a4 c#5' }, { notes: 'f4 ab4 c5' }], answer: 'D', level: 4, score: { notes: 'd4 f4 a4' }, why: 'D、F、A 移高小三度是 F、♭A、C。' },
  { stem: '谱例旋律的调是', options: ['d 和声小调', 'F 大调', 'D 大调', 'g 小调'], answer: 'A', level: 3, score: { notes: 'd4/8 f4/8 a4/8 f4/8 | e4/8 c#4/8 d4/4 ||', key: -1, time: '2/4' }, why: '一个降号，升高的 ♯C 进到主音 D。' },
  { stem: '判断一段五声性旋律的调式，最先应当找出', options: ['最高的音', '出现最多的音', '宫音', '最短的音'], answer: 'C', level: 3, why: '由唯一的大三度找出宫音，再看旋律落在哪个音上。' },
  { stem: '由 C 大调转到下列哪些调，属于近关系转调？', options: ['G 大调', 'E 大调', 'F 大调', 'd 小调'], answer: 'ACD', level: 4, why: 'E 大调与 C 大调相差四个升号。' },
  { stem: '移调与转调的不同在于', options: ['移调改变全曲音高，转调是曲中更换调', '移调改变节奏，转调改变旋律', '移调只用于声乐', '两者没有区别'], answer: 'A', level: 2, why: '移调后音与音的关系不变；转调是音乐发展的手法。' },
  { stem: '用首调唱名法演唱 D 大调时，♯F 唱作', options: ['re', 'mi', 'fa', 'la'], answer: 'B', level: 2, why: '♯F 是 D 大调的第三级。' },
]

/**
 * Where two options are right, the stem asks with 有 and the answer names both letters in order:
 * accelerando and stringendo stand first and third, hence 'AC'.
 */
export const terms: Question[] = [
  { stem: '速度术语 Moderato 的意思是', options: ['中板', '慢板', '急板', '行板'], answer: 'A', level: 1, why: '它介于行板与快板之间。' },
  { stem: '速度术语 Presto 的意思是', options: ['广板', '小快板', '急板', '柔板'], answer: 'C', level: 1, why: 'Presto 比 Allegro 更快。' },
  { stem: '力度记号 pp 表示', options: ['中弱', '很弱', '突弱', '很强'], answer: 'B', level: 1, why: 'pp 是 pianissimo 的缩写。' },
  { stem: '术语 dim. 表示', options: ['渐弱', '渐强', '渐快', '稍慢'], answer: 'A', level: 2, why: 'dim. 是 diminuendo 的缩写。' },
  { stem: '术语 staccato 表示', options: ['连奏', '颤音', '拨奏', '断奏'], answer: 'D', level: 2, why: '音符上的小圆点要求奏得短促。' },
  { stem: '术语 cantabile 的意思是', options: ['如歌地', '进行曲风格', '热烈地', '滑稽地'], answer: 'A', level: 3, why: '它要求像歌唱一样连贯。' },
  { stem: '下列术语中，表示加快速度的有', options: ['accelerando', 'ritenuto', 'stringendo', 'diminuendo'], answer: 'AC', level: 4, why: 'ritenuto 是放慢，diminuendo 是渐弱。' },
  { stem: '记号 sfz 表示', options: ['突强', '渐强', '持续地强', '由强到弱'], answer: 'A', level: 3, why: 'sforzando 只加强这一个音或和弦。' },
  { stem: '术语 pizzicato 要求弦乐器', options: ['用弓背击弦', '靠近琴马演奏', '加弱音器', '用手指拨弦'], answer: 'D', level: 3, why: '恢复用弓时写 arco。' },
  { stem: '术语 tempo rubato 的意思是', options: ['严格的速度', '弹性的速度', '两倍的速度', '恢复原速'], answer: 'B', level: 4, why: '局部可以伸缩，整体保持平衡，常见于肖邦的作品。' },
  { stem: '术语 senza sordino 的意思是', options: ['加弱音器', '不加弱音器', '不反复', '无伴奏'], answer: 'B', level: 5, why: 'con sordino 才是加弱音器。' },
  { stem: '下列术语中，说明速度的有', options: ['Lento', 'Vivace', 'mezzo piano', 'dolce'], answer: 'AB', level: 2, why: 'Lento 是慢板，Vivace 是活泼的快板。' },
]
