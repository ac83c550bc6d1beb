/*
 * Builds the ear-training subject as six chapters, from single notes to whole melodies. Every
 * question carries a sound whose notes are what the listener hears, and the options are either
 * names or staff examples to match against it. Notes joined by a plus sign sound together, and
 * notes separated by spaces follow one another. Three option lists are kept as constants because
 * several chord and scale questions offer the same choices; the remaining questions write their
 * options out in place.
 */
import type { Chapters } from '../question'

/**
 * Four scale questions point at this one array, and their letters depend on its order. The scale
 * from e4 has c5 followed by d#5, three semitones apart, so it is harmonic minor, the third name,
 * C. Moving a name here silently changes which answers are right in all four questions.
 */
const scaleNames = ['自然大调', '自然小调', '和声小调', '旋律小调']
/**
 * The same array object serves four questions, so shuffling it in place for one would break the
 * letters of the others. Its order gives A to thirds of 4 + 3 semitones, B to 3 + 4, C to 4 + 4
 * and D to 3 + 3; e4+g4+bb4 is therefore D.
 */
const triads = ['大三和弦', '小三和弦', '增三和弦', '减三和弦']
/**
 * Two questions share this list. c4+e4+g4+b4 lies 4, 7 and 11 semitones above its root, a major
 * triad with a major seventh, answer B. d4+f4+a4+c5 gives 3, 7 and 10, a minor triad with a minor
 * seventh, answer C. The first and last names serve only as wrong choices here, but removing the
 * first would shift both letters.
 */
const sevenths = ['大小七和弦', '大大七和弦', '小小七和弦', '减小七和弦']

/**
 * Where options are staff examples, the correct one repeats the notes of sound exactly, so both
 * must be edited together. Rhythm examples all use b4 and every option fills its bar, leaving only
 * the pattern to tell them apart. Stems that announce the reference a¹ set tuned, though some
 * others set it too. Option counts vary: the inversion and three-chord questions have three, so D
 * is not valid there. In the three-chord question, r separates a G major chord from E minor and D
 * minor, hence BC.
 */
export const hearing: Chapters = {
  单音与音组: [
    { stem: '先听标准音 a¹，再听一个音。这个音是', options: ['f¹', 'g¹', 'b¹', 'c²'], answer: 'B', level: 1, sound: { notes: 'g4', tuned: true }, why: '它在 a¹ 下方大二度。' },
    { stem: '先听标准音 a¹，再听一个音。这个音是', options: ['c²', 'd²', 'e²', 'f²'], answer: 'B', level: 2, sound: { notes: 'd5', tuned: true }, why: '它在 a¹ 上方纯四度。' },
    { stem: '先听标准音 a¹，再听一个音。这个音是', options: ['c¹', '♯c¹', 'd¹', '♭e¹'], answer: 'D', level: 4, sound: { notes: 'eb4', tuned: true }, why: '它与 a¹ 相距增四度。' },
    { stem: '先听标准音 a¹，再听三个音。它们依次是', options: ['f¹ a¹ c²', 'f¹ g¹ a¹', 'g¹ b¹ d²', 'a¹ g¹ f¹'], answer: 'A', level: 2, sound: { notes: 'f4 a4 c5', tuned: true }, why: '这是上行分解的 F 大三和弦。' },
    { stem: '先听标准音 a¹，再听三个音。它们依次是', options: ['e¹ f¹ g¹', 'e¹ g¹ f¹', 'e¹ ♯f¹ g¹', 'e¹ ♯f¹ ♯g¹'], answer: 'C', level: 4, sound: { notes: 'e4 f#4 g4', tuned: true }, why: '先全音，后半音。' },
    { stem: '听到的音组是哪一个谱例？', options: [{ notes: 'g4 b4 d5 b4' }, { notes: 'g4 b4 e5 b4' }, { notes: 'g4 c5 d5 c5' }, { notes: 'g4 bb4 d5 bb4' }], answer: 'D', level: 3, sound: { notes: 'g4 bb4 d5 bb4', tuned: true }, why: '主音上方是小三度。' },
  ],
  音程听辨: [
    { stem: '听到的和声音程是', options: ['大二度', '小三度', '大三度', '纯四度'], answer: 'B', level: 1, sound: { notes: 'd4+f4' }, why: '小三度柔和而略暗。' },
    { stem: '听到的和声音程是', options: ['纯五度', '大六度', '小七度', '纯八度'], answer: 'D', level: 1, sound: { notes: 'e4+e5' }, why: '两个音几乎融成一个。' },
    { stem: '听到的和声音程是', options: ['小六度', '大六度', '小七度', '大七度'], answer: 'B', level: 3, sound: { notes: 'f4+d5' }, why: '大六度开阔明亮，是小三度的转位。' },
    { stem: '听到的和声音程是', options: ['大七度', '小七度', '纯八度', '大六度'], answer: 'A', level: 3, sound: { notes: 'c4+b4' }, why: '大七度离八度只差半音，非常尖锐。' },
    { stem: '听到的旋律音程是', options: ['大二度', '小三度', '大三度', '纯四度'], answer: 'C', level: 2, sound: { notes: 'g4 b4' }, why: '上行大三度是大三和弦的开头。' },
    { stem: '听到的旋律音程是', options: ['纯四度', '增四度', '纯五度', '小六度'], answer: 'C', level: 2, sound: { notes: 'a4 d4' }, why: '由 a¹ 下行到 d¹，是纯五度。' },
    { stem: '听到的旋律音程是哪一个谱例？', options: [{ notes: 'c4 g4' }, { notes: 'c4 bb4' }, { notes: 'c4 a4' }, { notes: 'c4 ab4' }], answer: 'D', level: 4, sound: { notes: 'c4 ab4' }, why: '上行小六度比纯五度高半音。' },
  ],
  和弦听辨: [
    { stem: '听到的和弦是', options: triads, answer: 'A', level: 1, sound: { notes: 'd4+f#4+a4' }, why: '下方大三度，上方小三度。' },
    { stem: '听到的和弦是', options: triads, answer: 'B', level: 1, sound: { notes: 'a3+c4+e4' }, why: '下方小三度，上方大三度。' },
    { stem: '听到的和弦是', options: triads, answer: 'D', level: 3, sound: { notes: 'e4+g4+bb4' }, why: '根音到五音是减五度。' },
    { stem: '听到的和弦是', options: triads, answer: 'C', level: 3, sound: { notes: 'f4+a4+c#5' }, why: '根音到五音是增五度。' },
    { stem: '听到的三和弦是', options: ['原位', '第一转位', '第二转位'], answer: 'C', level: 4, sound: { notes: 'c4+f4+a4' }, why: '低音是五音，它与上方的根音相距纯四度。' },
    { stem: '听到的和弦是', options: sevenths, answer: 'B', level: 4, sound: { notes: 'c4+e4+g4+b4' }, why: '大三和弦加大七度，明亮而松弛。' },
    { stem: '听到的和弦是', options: sevenths, answer: 'C', level: 5, sound: { notes: 'd4+f4+a4+c5' }, why: '小三和弦加小七度，柔和而不紧张。' },
    { stem: '依次听到三个和弦，其中的小三和弦是', options: ['第一个', '第二个', '第三个'], answer: 'BC', level: 4, sound: { notes: 'g3+b3+d4 r e4+g4+b4 r d4+f4+a4' }, why: '第一个和弦是大三和弦。' },
  ],
  调式与音阶听辨: [
    { stem: '听到的音阶是', options: scaleNames, answer: 'A', level: 1, sound: { notes: 'g3/4 a3/4 b3/4 c4/4 d4/4 e4/4 f#4/4 g4/2', bpm: 120 }, why: '全、全、半、全、全、全、半。' },
    { stem: '听到的音阶是', options: scaleNames, answer: 'B', level: 2, sound: { notes: 'd4/4 e4/4 f4/4 g4/4 a4/4 bb4/4 c5/4 d5/2', bpm: 120 }, why: '第七级离主音是全音。' },
    { stem: '听到的音阶是', options: scaleNames, answer: 'C', level: 3, sound: { notes: 'e4/4 f#4/4 g4/4 a4/4 b4/4 c5/4 d#5/4 e5/2', bpm: 120 }, why: '第六级到第七级跨了增二度。' },
    { stem: '听到的音阶是', options: scaleNames, answer: 'D', level: 4, sound: { notes: 'c4/4 d4/4 eb4/4 f4/4 g4/4 a4/4 b4/4 c5/2', bpm: 120 }, why: '只有第三级与大调不同。' },
    { stem: '听到的五声音阶是', options: ['商调式', '宫调式', '角调式', '羽调式'], answer: 'A', level: 4, sound: { notes: 'd4/4 e4/4 g4/4 a4/4 c5/4 d5/2', bpm: 112 }, why: '全音后接小三度，主音上方有纯四度和小七度。' },
    { stem: '听到的五声音阶是', options: ['宫调式', '商调式', '角调式', '羽调式'], answer: 'C', level: 5, sound: { notes: 'e4/4 g4/4 a4/4 c5/4 d5/4 e5/2', bpm: 112 }, why: '主音上方没有纯五度，是角调式独有的特点。' },
  ],
  节奏听辨: [
    { stem: '听到的节奏是哪一个谱例？', options: [{ notes: 'b4/4 b4/4', time: '2/4' }, { notes: 'b4/4 b4/8 b4/8', time: '2/4' }, { notes: 'b4/8 b4/8 b4/4', time: '2/4' }, { notes: 'b4/8 b4/8 b4/8 b4/8', time: '2/4' }], answer: 'B', level: 1, sound: { notes: 'b4/4 b4/8 b4/8', time: '2/4', bpm: 72 }, why: '第一拍是长音，第二拍平分。' },
    { stem: '听到的节奏是哪一个谱例？', options: [{ notes: 'b4/8. b4/16 b4/4', time: '2/4' }, { notes: 'b4/8 b4/8 b4/4', time: '2/4' }, { notes: 'b4/16 b4/8. b4/4', time: '2/4' }, { notes: 'b4/4. b4/8', time: '2/4' }], answer: 'A', level: 2, sound: { notes: 'b4/8. b4/16 b4/4', time: '2/4', bpm: 72 }, why: '第一拍是附点八分加十六分音符。' },
    { stem: '听到的节奏是哪一个谱例？', options: [{ notes: 'b4/16 b4/16 b4/16 b4/16 b4/4', time: '2/4' }, { notes: 'b4/8 b4/16 b4/16 b4/4', time: '2/4' }, { notes: 'b4/16 b4/16 b4/8 b4/4', time: '2/4' }, { notes: 'b4/16 b4/8 b4/16 b4/4', time: '2/4' }], answer: 'C', level: 3, sound: { notes: 'b4/16 b4/16 b4/8 b4/4', time: '2/4', bpm: 66 }, why: '第一拍前短后长：前十六后八。' },
    { stem: '听到的节奏是哪一个谱例？', options: [{ notes: 'b4/16 b4/8 b4/16 b4/4', time: '2/4' }, { notes: 'b4/8t b4/8t b4/8t b4/4', time: '2/4' }, { notes: 'b4/8 b4/16 b4/16 b4/4', time: '2/4' }, { notes: 'b4/8 b4/4 b4/8', time: '2/4' }], answer: 'A', level: 5, sound: { notes: 'b4/16 b4/8 b4/16 b4/4', time: '2/4', bpm: 60 }, why: '一拍之内中间的音最长，是小切分。' },
    { stem: '听到的节奏是哪一个谱例？', options: [{ notes: 'b4/4 b4/4 b4/4', time: '3/4' }, { notes: 'b4/2 b4/4', time: '3/4' }, { notes: 'b4/4 b4/2', time: '3/4' }, { notes: 'b4/4. b4/8 b4/4', time: '3/4' }], answer: 'C', level: 2, sound: { notes: 'b4/4 b4/2', time: '3/4', bpm: 84 }, why: '第二个音占两拍。' },
    { stem: '听到的节奏是哪一个谱例？', options: [{ notes: 'b4/4 b4/8 b4/4 b4/8', time: '6/8' }, { notes: 'b4/8 b4/8 b4/8 b4/4.', time: '6/8' }, { notes: 'b4/4. b4/8 b4/8 b4/8', time: '6/8' }, { notes: 'b4/4. b4/4 b4/8', time: '6/8' }], answer: 'A', level: 4, sound: { notes: 'b4/4 b4/8 b4/4 b4/8', time: '6/8', bpm: 90 }, why: '两组都是长短相接，像摇篮曲。' },
  ],
  旋律听辨: [
    { stem: '听到的旋律是哪一个谱例？', options: [{ notes: 'e4/4 f4/4 g4/4 e4/4' }, { notes: 'e4/4 g4/4 f4/4 e4/4' }, { notes: 'e4/4 f4/4 g4/4 c5/4' }, { notes: 'g4/4 f4/4 e4/4 c4/4' }], answer: 'C', level: 1, sound: { notes: 'e4/4 f4/4 g4/4 c5/4' }, why: '级进上行后跳进纯四度。' },
    { stem: '听到的旋律是哪一个谱例？', options: [{ notes: 'c5/4 b4/8 a4/8 g4/2' }, { notes: 'c5/4 a4/8 b4/8 g4/2' }, { notes: 'c5/4 b4/8 c5/8 g4/2' }, { notes: 'c5/8 b4/8 a4/4 g4/2' }], answer: 'A', level: 2, sound: { notes: 'c5/4 b4/8 a4/8 g4/2' }, why: '由 c² 级进下行到 g¹。' },
    { stem: '听到的旋律是哪一个谱例？', options: [{ notes: 'd4/4 a4/4 g4/8 f4/8 d4/4' }, { notes: 'd4/4 a4/4 g4/8 e4/8 d4/4' }, { notes: 'd4/4 g4/4 a4/8 f4/8 d4/4' }, { notes: 'd4/4 a4/4 f4/8 g4/8 d4/4' }], answer: 'A', level: 3, sound: { notes: 'd4/4 a4/4 g4/8 f4/8 d4/4', tuned: true }, why: '先跳进纯五度，再经 g¹、f¹ 回到 d¹。' },
    { stem: '听到的旋律属于', options: ['大调', '五声徵调式', '五声宫调式', '小调'], answer: 'D', level: 3, sound: { notes: 'a4/4 c5/4 b4/8 a4/8 g#4/4 | e4/4 g#4/4 a4/2' }, why: '主音上方是小三度，升高的第七级进到主音。' },
    { stem: '听到的旋律是哪一个谱例？', options: [{ notes: 'g4/8 b4/8 d5/4 c5/8 a4/8 g4/4', key: 1 }, { notes: 'g4/8 b4/8 d5/4 c5/8 b4/8 g4/4', key: 1 }, { notes: 'g4/8 a4/8 d5/4 c5/8 a4/8 g4/4', key: 1 }, { notes: 'g4/8 b4/8 e5/4 c5/8 a4/8 g4/4', key: 1 }], answer: 'D', level: 4, sound: { notes: 'g4/8 b4/8 e5/4 c5/8 a4/8 g4/4', tuned: true }, why: '第三个音是 e²，比主和弦的五音高大二度。' },
    { stem: '听到的旋律是哪一个谱例？', options: [{ notes: 'c5/4 ab4/8 f4/8 g4/4 e4/4' }, { notes: 'c5/4 a4/8 f4/8 g4/4 e4/4' }, { notes: 'c5/4 ab4/8 f4/8 g4/4 eb4/4' }, { notes: 'c5/4 ab4/8 g4/8 f4/4 e4/4' }], answer: 'A', level: 5, sound: { notes: 'c5/4 ab4/8 f4/8 g4/4 e4/4', tuned: true }, why: 'f 小调：♭a¹ 是第三级，e¹ 是升高的第七级。' },
  ],
}
