/*
 * Covers pitch names, clefs, enharmonic notes, accidentals and tuning. The staff questions pair a
 * written pitch with a clef, and the one without a clef is explained in treble. Octave digits map
 * to the Chinese octave names: 3 is 小字组 and 4 is 小字一组.
 */
import type { Question } from '../question'

/**
 * Changing a clef moves the note on the staff but not its name, so the explanation must change
 * with it: a3 in tenor clef sits on the third line, a third below c¹ on the fourth. Double flats
 * count as two semitones, so C lowered twice reaches B flat and joins A sharp in answer AC, while
 * C flat is only B.
 */
export const notation: Question[] = [
  { stem: '音的四种基本性质是', options: ['音高、节奏、旋律、和声', '音区、音域、音程、音阶', '音值、节拍、速度、力度', '音高、音值、音量、音色'], answer: 'D', level: 1, why: '音高取决于频率，音值取决于时间，音量取决于振幅，音色取决于泛音的组成。' },
  { stem: '国际标准音 a¹ 的频率是', options: ['261.6 Hz', '415 Hz', '440 Hz', '512 Hz'], answer: 'C', level: 1, why: '1939 年的国际会议把小字一组的 a 定为每秒 440 次振动。' },
  { stem: '谱例中的音是', options: ['小字一组的 g', '小字一组的 a', '小字一组的 b', '小字二组的 c'], answer: 'C', level: 1, score: { notes: 'b4' }, why: '高音谱号定第二线为 g¹，第三线就是 b¹。' },
  { stem: '谱例中的音是', options: ['小字组的 e', '大字组的 E', '小字组的 g', '小字组的 c'], answer: 'A', level: 2, score: { notes: 'e3', clef: 'bass' }, why: '低音谱号定第四线为 f，它下面的第三间是 e。' },
  { stem: '谱例中的音是', options: ['小字组的 b', '小字一组的 d', '小字一组的 e', '小字一组的 c'], answer: 'D', level: 3, score: { notes: 'c4', clef: 'alto' }, why: '中音谱号的中心定第三线为 c¹，中提琴用它记谱。' },
  { stem: '谱例中的音是', options: ['小字组的 a', '小字一组的 c', '小字一组的 e', '小字组的 g'], answer: 'A', level: 4, score: { notes: 'a3', clef: 'tenor' }, why: '次中音谱号定第四线为 c¹，第三线比它低三度，是 a。' },
  { stem: '下列各音中，与 ♭B 等音的有', options: ['♯A', '♭C', '♭♭C', '♯B'], answer: 'AC', level: 4, why: '♯A、♭B 与 ♭♭C 在十二平均律中是同一个音高。' },
  { stem: '与 ♯F 等音的是', options: ['♭E 音', '♭G 音', '♯E 音', '♭A 音'], answer: 'B', level: 2, why: 'F 升高半音与 G 降低半音落在同一个黑键上。' },
  { stem: '下列各组音中，属于自然半音的有', options: ['E–F', 'C–♯C', 'B–C', '♭D–D'], answer: 'AC', level: 3, why: '相邻两个音级构成的半音是自然半音；同一音级的不同形式构成变化半音。' },
  { stem: '十二平均律把一个纯八度分成', options: ['七个不等的音', '八个相等的音', '十个相等的半音', '十二个相等的半音'], answer: 'D', level: 1, why: '每个半音的频率比都是 2 的十二次方根。' },
  { stem: '重升记号表示把基本音级', options: ['升高一个全音', '升高一个半音', '升高一个半全音', '还原'], answer: 'A', level: 2, why: '重升是升高两个半音，也就是一个全音。' },
  { stem: '临时变音记号写在音符前面时，它的效力', options: ['到乐曲结束为止', '只对这一个音有效', '到本小节结束为止，只限同一高度的音', '到下一个变音记号为止'], answer: 'C', level: 3, why: '临时记号只影响本小节内它后面同一高度的音，小节线使它失效。' },
  { stem: '八十八键钢琴最低的音是', options: ['大字一组的 C₁', '大字组的 C', '大字一组的 A₁', '大字二组的 A₂'], answer: 'D', level: 5, why: '标准钢琴的音域从大字二组的 A₂ 到小字五组的 c⁵。' },
  { stem: '下列各音中，写在高音谱表线上的有', options: ['e¹', 'f¹', 'b¹', 'c²'], answer: 'AC', level: 2, why: '高音谱表的五条线依次是 e¹、g¹、b¹、d²、f²。' },
]
