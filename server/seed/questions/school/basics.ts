/*
 * Collects three lists on reading pitch, counting note values and measuring intervals. Staff
 * examples appear either in score, where the question is about one example, or as the options
 * themselves, where the reader chooses among several. In both places a note is a letter, an
 * optional accidental and an octave digit, with a length after a slash where rhythm matters. A
 * module that imports these lists beside others called notation or intervals must alias them.
 */
import type { Question } from '../question'

/**
 * Enharmonic answers come from counting semitones from the natural note. B raised once and D
 * lowered twice both land on C, giving AC, while D flat and B raised twice land one semitone
 * higher. In the staff questions the clef decides the line: b2 is on the second line in bass clef,
 * and its octave digit 2 corresponds to 大字组, so the answer is D.
 */
export const notation: Question[] = [
  { stem: '谱例中的音是', options: ['小字二组的 d', '小字二组的 e', '小字一组的 f', '小字二组的 f'], answer: 'A', level: 1, score: { notes: 'd5' }, why: '高音谱号第三线是 b¹，第四线是 d²。' },
  { stem: '谱例中的音是', options: ['大字组的 G', '小字组的 f', '小字组的 d', '大字组的 B'], answer: 'D', level: 2, score: { notes: 'b2', clef: 'bass' }, why: '低音谱号第二线是大字组的 B。' },
  { stem: '谱例中的音是', options: ['小字组的 a', '小字一组的 d', '小字一组的 e', '小字组的 f'], answer: 'C', level: 3, score: { notes: 'e4', clef: 'alto' }, why: '中音谱号第三线是 c¹，第四线是 e¹。' },
  { stem: '与 ♯D 等音的是', options: ['♭D 音', '♭E 音', '♯E 音', '♭F 音'], answer: 'B', level: 2, why: '♯D 与 ♭E 是同一个黑键。' },
  { stem: '下列各音中，与 C 等音的有', options: ['♯B', '♭D', '♭♭D', '♯♯B'], answer: 'AC', level: 4, why: 'B 升高半音、D 降低两个半音都落在 C 上。' },
  { stem: '音的高低取决于发音体的', options: ['振幅', '泛音成分', '振动时间', '振动频率'], answer: 'D', level: 1, why: '每秒振动次数越多，音越高。' },
  { stem: '相邻的两个白键中，构成半音的有', options: ['C 与 D', 'E 与 F', 'G 与 A', 'B 与 C'], answer: 'BD', level: 1, why: '这两处白键之间没有黑键。' },
  { stem: '写在高音谱表上方的记号 8va 表示', options: ['移高八度演奏', '移低八度演奏', '重复八小节', '用八度双音演奏'], answer: 'A', level: 2, why: '它避免使用过多的上加线。' },
  { stem: '还原记号的作用是', options: ['把音升高半音', '把音降低半音', '取消前面的升降', '把音延长一倍'], answer: 'C', level: 1, why: '它使音级回到不升不降的状态。' },
  { stem: '在乐音体系中，具有独立名称的音级叫作基本音级，共有', options: ['五个', '七个', '八个', '十二个'], answer: 'B', level: 1, why: '它们是 C、D、E、F、G、A、B。' },
  { stem: '决定一个音音色的主要因素是', options: ['基音的频率', '演奏的时间', '泛音的多少和强弱', '房间的大小'], answer: 'C', level: 3, why: '不同乐器奏同一个音时，泛音的分布不同。' },
  { stem: '以纯五度连续相生得出各音的律制叫作', options: ['十二平均律', '五度相生律', '纯律', '中庸全音律'], answer: 'B', level: 5, why: '我国的三分损益法也属于这一类。' },
]

/**
 * A number after the slash is the note value, and a dot adds half of it. The incomplete bar holds
 * 3 + 1 + 2 = 6 sixteenths, and 2/4 needs 8, so an eighth rest is missing. Among the four 2/4
 * examples the totals are 2.5, 2, 2.5 and 1.5 beats; only B fills the bar, and the others must
 * stay wrong. The 5/8 example has no time field, since showing one would give the answer away.
 */
export const rhythm: Question[] = [
  { stem: '一个二分音符等于几个八分音符？', options: ['两个', '三个', '四个', '八个'], answer: 'C', level: 1, why: '二分音符等于两个四分音符，每个四分音符等于两个八分音符。' },
  { stem: '一个附点二分音符等于几个四分音符？', options: ['两个', '三个', '四个', '六个'], answer: 'B', level: 1, why: '二分音符等于两个四分音符，附点再加一个。' },
  { stem: '一个附点八分音符等于几个十六分音符？', options: ['两个', '三个', '四个', '六个'], answer: 'B', level: 2, why: '八分音符等于两个十六分音符，附点再加一个。' },
  { stem: '一个复附点四分音符等于几个十六分音符？', options: ['五个', '六个', '七个', '八个'], answer: 'C', level: 4, why: '四个加两个再加一个。' },
  { stem: '6/8 拍的强弱规律是', options: ['强 弱 弱 次强 弱 弱', '强 弱 次强 弱 次强 弱', '强 弱 弱 弱 弱 弱', '强 次强 弱 强 次强 弱'], answer: 'A', level: 2, why: '它由两个三拍子合成。' },
  { stem: '谱例的小节还缺少一个休止符，应补上', options: ['十六分休止符', '八分休止符', '四分休止符', '附点四分休止符'], answer: 'B', level: 3, score: { notes: 'g4/8. a4/16 b4/8', time: '2/4' }, why: '已有一拍和半拍，还缺半拍。' },
  { stem: '谱例这一小节的时值，符合下列哪一种拍子？', options: ['5/8', '2/4', '3/4', '7/8'], answer: 'A', level: 3, score: { notes: 'a4/4 b4/4 c5/8 |' }, why: '时值合计五个八分音符。' },
  { stem: '下面哪一个谱例是完整的 2/4 拍小节？', options: [{ notes: 'b4/4 b4/4.', time: '2/4' }, { notes: 'b4/8 b4/4 b4/8', time: '2/4' }, { notes: 'b4/8. b4/8. b4/4', time: '2/4' }, { notes: 'b4/8 b4/8 b4/8', time: '2/4' }], answer: 'B', level: 2, why: '半拍、一拍、半拍，合计两拍。' },
  { stem: '下列拍子中，属于复拍子的有', options: ['3/4', '4/4', '6/8', '2/4'], answer: 'BC', level: 2, why: '复拍子由相同的单拍子合成，每小节有一个强拍和至少一个次强拍。' },
  { stem: '延长记号写在音符上方，表示', options: ['演奏得短促', '可自由延长', '加强力度', '重复一次'], answer: 'B', level: 1, why: '延长多少由演奏者根据音乐决定。' },
  { stem: '整小节休止时，不论什么拍子，一般都写', options: ['四分休止符', '二分休止符', '全休止符', '几个休止符凑足拍数'], answer: 'C', level: 3, why: '全休止符可以代表任何拍子的一整小节。' },
  { stem: '下列时值中，等于一个全音符的有', options: ['两个二分音符', '六个八分音符', '附点二分音符加四分音符', '十二个十六分音符'], answer: 'AC', level: 2, why: '全音符等于四个四分音符，附点二分音符占其中三个。' },
]

/**
 * Spelling separates intervals of equal size. ab4+f#5 has ten semitones, like a minor seventh, but
 * A to F is a sixth, so it is augmented, answer C. In the same way F sharp is a major sixth above
 * A, while G flat, the same piano key, counts as a seventh. Inversions add up to twelve semitones:
 * a minor seventh of ten becomes a major second of two.
 */
export const intervals: Question[] = [
  { stem: '由 E 向上到 G 构成的音程是', options: ['大三度', '减三度', '纯四度', '小三度'], answer: 'D', level: 1, why: 'E 到 G 含三个半音。' },
  { stem: '由 F 向上到 C 构成的音程是', options: ['纯四度', '减五度', '纯五度', '大六度'], answer: 'C', level: 1, why: 'F 到 C 含七个半音。' },
  { stem: '由 ♭E 向上到 G 构成的音程是', options: ['大三度', '小三度', '增三度', '纯四度'], answer: 'A', level: 2, why: '♭E 到 G 含四个半音。' },
  { stem: '由 ♯C 向上到 A 构成的音程是', options: ['大六度', '减七度', '增五度', '小六度'], answer: 'D', level: 3, why: 'C 到 A 是大六度，升高下方的 C 使音程缩小半音。' },
  { stem: '谱例中的音程是', options: ['大二度', '小二度', '增一度', '小三度'], answer: 'A', level: 1, score: { notes: 'g4+a4' }, why: 'G 到 A 含两个半音。' },
  { stem: '谱例中的音程是', options: ['增五度', '纯五度', '减五度', '小六度'], answer: 'C', level: 2, score: { notes: 'b4+f5' }, why: '自然音中只有 B–F 是减五度。' },
  { stem: '谱例中的音程是', options: ['大七度', '小七度', '纯八度', '减八度'], answer: 'A', level: 3, score: { notes: 'f3+e4', clef: 'bass' }, why: 'F 到 E 含十一个半音。' },
  { stem: '谱例中的音程是', options: ['小六度', '大六度', '增六度', '小七度'], answer: 'C', level: 5, score: { notes: 'ab4+f#5' }, why: 'A 到 F 是六度，♭A 到 ♯F 含十个半音，为增六度。' },
  { stem: '小七度转位后是', options: ['小二度', '大二度', '增二度', '小三度'], answer: 'B', level: 2, why: '七度转位成二度，小音程变成大音程。' },
  { stem: '纯四度转位后是', options: ['纯四度', '增五度', '纯五度', '减五度'], answer: 'C', level: 1, why: '四度转位成五度，纯音程仍是纯音程。' },
  { stem: '下面哪一个谱例是纯四度？', options: [{ notes: 'f4+b4' }, { notes: 'e4+a4' }, { notes: 'd4+a4' }, { notes: 'c4+e4' }], answer: 'B', level: 2, why: 'E 到 A 含五个半音。' },
  { stem: '下面哪一个谱例是小七度？', options: [{ notes: 'c4+b4' }, { notes: 'd4+b4' }, { notes: 'd4+c5' }, { notes: 'f4+e5' }], answer: 'C', level: 3, why: 'D 到 C 含十个半音。' },
  { stem: '以 A 为根音，向上构成大六度的音是', options: ['F 音', '♯F 音', '♭G 音', 'G 音'], answer: 'B', level: 3, why: 'A 到 ♯F 是六度，含九个半音；♭G 写法是七度。' },
  { stem: '下列音程中，属于不协和音程的有', options: ['大二度', '小三度', '增四度', '纯五度'], answer: 'AC', level: 2, why: '二度、七度和所有增减音程都不协和。' },
  { stem: '下列各组音由低到高，构成小三度的有', options: ['E–G', 'C–E', 'A–C', 'G–B'], answer: 'AC', level: 2, why: 'C–E 和 G–B 都是大三度。' },
]
