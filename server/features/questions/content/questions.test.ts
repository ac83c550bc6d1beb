/*
 * Checks the question bank against music theory. A stem whose wording fits an entry of `judges`
 * has each option worked out with the notation helpers, and the letters of the accepted options
 * must equal the stored answer. The other tests check the form and number of the questions, the
 * beaming of 6/8 and the drawing of the scores, including those of the sight-singing exercises.
 */
import { expect, it } from 'vitest'
import { glyphs } from '../../../media/notation/glyphs'
import { lengthOf, midiOf, readBars, type Pitch } from '../../../media/notation/music'
import type { Score, Sound } from '../../../media/notation/score'
import { drawScore } from '../../../media/notation/staff'
import { drawSystems } from '../../../media/notation/systems'
import { chordOf, intervalName, modes, scaleOf, type Mode } from '../../../media/notation/theory'
import { questions, type BankQuestion } from '../bank'
import { exercises } from '../exercises'

/** Reads "♯F", "♭♭C" or "c²" as a note; without a figure it lies above the middle C. */
function noteOf(name: string): Pitch {
  const [, signs = '', letter = '', figure = '¹'] = /^([♯♭]*)([A-Ga-g])([¹²³]?)$/.exec(name.trim()) ?? []
  const alter = [...signs].reduce((sum, sign) => sum + (sign === '♯' ? 1 : -1), 0)
  // The figure group matches an empty string when no figure is written, so the default above does
  // not step in and the `||` is needed. "c²" gives octave 5; "♭♭C" gives step 0, alter -2, octave
  // 4.
  return { step: 'cdefgab'.indexOf(letter.toLowerCase()), alter, octave: 4 + '¹²³'.indexOf(figure || '¹') }
}

/**
 * Puts a note into the octave of the lower one, or the next octave when its letter comes earlier
 * in c to b: C above A has step 0 < 5 and moves up. Accidentals play no part, and the same letter
 * stays in the same octave.
 */
const above = (low: Pitch, note: Pitch) => ({ ...note, octave: low.octave + (note.step < low.step ? 1 : 0) })
const notesOf = (text: string) => text.split(/[–、\s]+/).map(noteOf)
/**
 * Each note goes above the one before it, so "G–B–D" becomes G4, B4, D5. The first note has no
 * predecessor and is set against itself, which leaves its octave as it was.
 */
const stacked = (text: string) =>
  notesOf(text).reduce<Pitch[]>((chord, note) => [...chord, above(chord.at(-1) ?? note, note)], [])
/**
 * Compares sounding heights in order, so enharmonic spellings count as equal and a list of another
 * length does not.
 */
const samePitches = (a: Pitch[], b: Pitch[]) => String(a.map(midiOf)) === String(b.map(midiOf))

const barsOf = ({ notes }: Score | Sound) => readBars(notes)
const pitchesOf = (music: Score | Sound) =>
  barsOf(music)
    .flat()
    .flatMap(({ pitches }) => pitches)
const lengthOfAll = (music: Score | Sound) =>
  barsOf(music)
    .flat()
    .reduce((sum, note) => sum + lengthOf(note), 0)
/**
 * "6/8" gives 0.75, in whole notes like the sums of `lengthOfAll`; 3/4 gives the same number, so
 * this cannot tell the two metres apart.
 */
const fraction = (time: string) =>
  time
    .split('/')
    .map(Number)
    .reduce((a, b) => a / b)
const byHeight = (a: Pitch, b: Pitch) => midiOf(a) - midiOf(b)
const musicOf = ({ score, sound }: BankQuestion) => (sound ?? score)!

/**
 * Parts of a whole note. These and the dot factors are exact in binary, which lets the judges
 * compare sums with ===.
 */
const lengths: Record<string, number> = {
  全: 1,
  二分: 1 / 2,
  四分: 1 / 4,
  八分: 1 / 8,
  十六分: 1 / 16,
  三十二分: 1 / 32,
}
const dots: Record<string, number> = { '': 1, 附点: 1.5, 复附点: 1.75 }
/**
 * The index is the number. Two is 两, the form used in counting things; judges that deal with
 * intervals or signatures swap it with 二.
 */
const numbers = [
  '零',
  '一',
  '两',
  '三',
  '四',
  '五',
  '六',
  '七',
  '八',
  '九',
  '十',
  '十一',
  '十二',
  '十三',
  '十四',
  '十五',
  '十六',
]
const lengthNamed = (dot: string, name: string) => dots[dot]! * lengths[name]!

/**
 * The circle of fifths with C at index 7, so a signature of -7 to 7 finds its major key directly
 * and its minor key three places on: one sharp in minor is 7 + 1 + 3 = 11, "e 小调". The result is
 * in lower case, so options must be lowered before comparing.
 */
const circle = ['♭C', '♭G', '♭D', '♭A', '♭E', '♭B', 'F', 'C', 'G', 'D', 'A', 'E', 'B', '♯F', '♯C', '♯G', '♯D', '♯A']
const keyName = (key: number, kind: string) => `${circle[7 + key + (kind === '大调' ? 0 : 3)]} ${kind}`.toLowerCase()

const degrees = '宫商角徵羽'
/**
 * Semitones from 宫 up to each degree, in the order of `degrees`. For E as 角, 64 - 4 + 12 = 72, and
 * 72 % 12 = 0, so its 宫 is C in any octave.
 */
const degreeSizes = [0, 2, 4, 7, 9]
const gongOf = (tonic: Pitch, degree: string) => (midiOf(tonic) - degreeSizes[degrees.indexOf(degree)]! + 12) % 12

/** "E 角调式", "a 和声小调" or, for the ear, "自然大调" alone. */
function isScale(option: string, heard: Pitch[]) {
  const [, tonic, mode] = /^(?:(\S+) )?(\S+)$/.exec(option)!
  // Without this, a misspelt mode would just count as a wrong option and the mistake in the data
  // would stay hidden.
  if (!(mode! in modes)) throw new Error(`Unknown scale: ${option}`)
  return (!tonic || noteOf(tonic).step === heard[0]!.step) && samePitches(scaleOf(heard[0]!, mode as Mode), heard)
}

const groups = ['大字', '小字', '小字一', '小字二', '小字三']
/**
 * Octave 2 is 大字组, the only group here written in capitals; octave 4 with step 0 gives "小字一组的 c".
 * The groups reach up to octave 6, and accidentals are not named.
 */
const groupName = ({ step, octave }: Pitch) =>
  `${groups[octave - 2]}组的 ${octave === 2 ? 'CDEFGAB'[step] : 'cdefgab'[step]}`

/**
 * An option is typed as text and score at once, so that each judge can use the form its stem calls
 * for without narrowing. The parts are the capture groups of the wording, in order.
 */
type Judge = (option: string & Score, question: BankQuestion, ...parts: string[]) => boolean

/** What theory says about an option, by the wording of the stem. */
const judges: [RegExp, Judge][] = [
  [
    /^由 (\S+) 向上到 (\S+) 构成的音程是$/,
    (option, _, low, high) => intervalName(noteOf(low!), above(noteOf(low!), noteOf(high!))) === option,
  ],
  [
    /(谱例中的|听到的(和声|旋律))音程是$/,
    (option, question) => {
      // A melodic interval may fall, so the notes are ordered before the interval is named from
      // the lower one.
      const [low, high] = pitchesOf(musicOf(question)).sort(byHeight)
      return intervalName(low!, high!) === option
    },
  ],
  [/^下面哪一个谱例是(\S度)？$/, (option, _, name) => intervalName(...(pitchesOf(option) as [Pitch, Pitch])) === name],
  [
    /^(\S+度)转位后是$/,
    (option, _, name) => {
      // Inversion swaps the quality and turns the number n into 9 - n: 大三度 becomes 小六度. For a
      // seventh, 9 - 7 finds 两, which has to be turned into 二.
      const inverted = { 纯: '纯', 大: '小', 小: '大', 增: '减', 减: '增' }[name![0]!]
      return option === `${inverted}${numbers[9 - '零一二三四五六七八'.indexOf(name![1]!)]!.replace('两', '二')}度`
    },
  ],
  [
    /^以 (\S+) 为(根|冠)音，向(上|下)构成(\S+度)的音是$/,
    (option, _, given, _end, way, name) => {
      // Going down, the given note is the upper one and the option the lower, so the pair is
      // swapped and the interval is still measured upwards.
      const [low, high] = way === '上' ? [given!, option] : [option, given!]
      return intervalName(noteOf(low), above(noteOf(low), noteOf(high))) === name
    },
  ],
  [
    /^(?:下列各音中，)?与 (\S+) 等音的[是有]$/,
    (option, _, name) => (midiOf(noteOf(option)) - midiOf(noteOf(name!))) % 12 === 0,
  ],
  [/^(\S+) 构成的(?:七)?和弦是$/, (option, _, names) => chordOf(stacked(names!))?.name === option],
  [/(谱例中的|听到的)和弦是$/, (option, question) => chordOf(pitchesOf(musicOf(question)))?.name === option],
  [/(谱例中的|听到的)[三七]和弦是$/, (option, question) => chordOf(pitchesOf(musicOf(question)))?.inversion === option],
  [/^下面哪一个谱例是(\S+和弦)？$/, (option, _, name) => chordOf(pitchesOf(option))?.name === name],
  [
    /^以 (\S+) 为(根音|三音|五音|七音)的(\S+和弦)是$/,
    (option, _, note, place, name) => {
      const chord = chordOf(stacked(option))
      // Chord members lie two letters apart: G as 五音 needs a root four steps below, C. The step
      // comparison ignores accidentals; the search for the note's exact spelling in the option
      // covers them.
      const steps = 2 * ['根音', '三音', '五音', '七音'].indexOf(place!)
      const given = noteOf(note!)
      return chord?.name === name && (chord!.root.step + steps) % 7 === given.step && option.split('–').includes(note!)
    },
  ],
  [
    /^以 (\S+) 为三音的大三和弦，根音是$/,
    (option, _, third) => intervalName(noteOf(option), above(noteOf(option), noteOf(third!))) === '大三度',
  ],
  [
    /^谱例的调号属于哪一个(大调|小调)？$/,
    (option, { score }, kind) => option.toLowerCase() === keyName(score!.key!, kind!),
  ],
  [
    /^(\S+)个(升|降)号的(大调|小调)是$/,
    (option, _, count, sign, kind) => {
      // Sharps count up and flats down: 三个降号 gives -3, which `keyName` reads as "♭e 大调".
      const key = '零一二三四五六七'.indexOf(count!.replace('两', '二')) * (sign === '升' ? 1 : -1)
      return option.toLowerCase() === keyName(key, kind!)
    },
  ],
  [/^(谱例的|听到的(五声)?)音阶是$/, (option, question) => isScale(option, pitchesOf(musicOf(question)))],
  [
    /^(\S+) (\S)调式的宫音是$/,
    (option, _, tonic, degree) => gongOf(noteOf(tonic!), degree!) === midiOf(noteOf(option)) % 12,
  ],
  [
    /^以 (\S+) 为宫的同宫系统中，(\S)调式的主音是$/,
    (option, _, gong, degree) => gongOf(noteOf(option), degree!) === midiOf(noteOf(gong!)) % 12,
  ],
  [/^谱例中的音是$/, (option, { score }) => groupName(pitchesOf(score!)[0]!) === option],
  [/^先听标准音 a¹，再听/, (option, { sound }) => samePitches(notesOf(option), pitchesOf(sound!))],
  [/是哪一个谱例？$/, (option, { sound }) => sameMusic(option, sound!)],
  [
    /^一个(附点|复附点|)(\S+?)音符等于几个(\S+?)音符？$/,
    (option, _, dot, whole, part) =>
      numbers.indexOf(option.replace('个', '')) === lengthNamed(dot!, whole!) / lengths[part!]!,
  ],
  [
    /^谱例的小节还缺少一个休止符，应补上$/,
    (option, { score }) => {
      // The notes present plus the rest must fill the bar exactly: 0.5 + 0.25 for 四分休止符 = 0.75 in
      // 3/4.
      const [, dot, name] = /^(附点|)(\S+)休止符$/.exec(option)!
      return lengthOfAll(score!) + lengthNamed(dot!, name!) === fraction(score!.time!)
    },
  ],
  [/^谱例这一小节的时值，符合下列哪一种拍子？$/, (option, { score }) => fraction(option) === lengthOfAll(score!)],
  [/^下面哪一个谱例是完整的 (\S+) 拍小节？$/, (option, _, time) => lengthOfAll(option) === fraction(time!)],
  [
    /^把谱例移高(大二度|小三度|大三度|纯四度)，得到$/,
    (option, { score }, name) =>
      pitchesOf(score!).every((note, place) => intervalName(note, pitchesOf(option)[place]!) === name),
  ],
]

/**
 * Only the notes are compared, after parsing, so a different metre, key or spacing does not make
 * two pieces differ.
 */
const written = (music: Score | Sound) => JSON.stringify(barsOf(music))
const sameMusic = (a: Score, b: Sound) => written(a) === written(b)

const letters = 'ABCDEFGH'
const labelOf = ({ longId, stem }: BankQuestion) => `${longId} ${stem}`
/** Notes are called "A 音", so that nobody takes them for the letter of an option. */
const bare = (option: BankQuestion['options'][number]) =>
  typeof option === 'string' ? option.replace(/ 音$/, '') : option
/**
 * The first wording that fits wins, so a broader pattern must not stand before a narrower one.
 * Stems that fit none have no judge and are left out of the theory test.
 */
const judgeOf = (question: BankQuestion) => judges.find(([wording]) => wording.test(question.stem))

it('gives the answers that theory gives', () => {
  const judged = questions.filter(judgeOf)
  for (const question of judged) {
    const [wording, judge] = judgeOf(question)!
    const parts = wording.exec(question.stem)!.slice(1)
    const right = question.options.filter((option) => judge(bare(option) as string & Score, question, ...parts))
    // The letter comes from the place of the original option, not its shortened text. Letters
    // follow the order of the options, so a multiple answer must be stored as "ACD", not "CAD".
    const answer = right.map((option) => letters[question.options.indexOf(option)]).join('')
    expect(answer, labelOf(question)).toBe(question.answer)
  }
  // Keeps the test from passing on next to nothing when reworded stems no longer fit their
  // patterns.
  expect(judged.length).toBeGreaterThan(questions.length / 3)
})

it('asks every question once, with different options and an answer among them', () => {
  // With music, the stem and the music alone identify a question. Without it the options count
  // too, sorted in a copy so that a mere change of order is still a repeat.
  const asked = questions.map(({ stem, score, sound, options }) =>
    JSON.stringify([stem, score, sound, (score ?? sound) ? '' : [...options].sort()]),
  )
  expect(asked.filter((question, place) => asked.indexOf(question) !== place)).toEqual([])

  for (const question of questions) {
    const { options, answer } = question
    const kinds = new Set(options.map((option) => JSON.stringify(option)))
    const places = [...answer].map((letter) => letters.indexOf(letter))
    // Options must all differ and number at least three; the letters must not repeat, must point
    // at existing options and must leave at least one option wrong.
    const isSound =
      kinds.size === options.length &&
      options.length >= 3 &&
      new Set(answer).size === answer.length &&
      places.every((place) => place >= 0 && place < options.length) &&
      places.length < options.length
    expect(isSound, labelOf(question)).toBe(true)
  }
})

it('holds enough questions of each kind', () => {
  const count = (test: (question: BankQuestion) => boolean) => questions.filter(test).length
  expect(count(({ bank, bigCategoryID }) => bank === 'general' && bigCategoryID === '1')).toBeGreaterThanOrEqual(130)
  expect(count(({ bank }) => bank === 'school')).toBeGreaterThanOrEqual(125)
  expect(count(({ answer }) => answer.length > 1)).toBeGreaterThan(30)
  expect(count(({ sound }) => sound !== undefined)).toBeGreaterThan(80)
})

it('beams the eighths of 6/8 by three on every line', () => {
  // Each bar holds three eighths and a dotted quarter, 3/8 + 3/8. Eight bars must break into four
  // lines, and a single flag would mean that an eighth was left unbeamed.
  const picture = drawSystems({ notes: 'c4/8 d4/8 e4/8 f4/4. |'.repeat(8), time: '6/8' })
  expect(picture.match(/<svg y/g)).toHaveLength(4)
  expect(picture).not.toContain(glyphs.flag)
})

it('draws every score, in full bars where there is a metre', () => {
  const scores = questions.flatMap(({ score, options }) => [score, ...options]).filter((one) => typeof one === 'object')
  for (const score of scores) expect(drawScore(score)).not.toMatch(/NaN|undefined/)

  for (const { title, score } of exercises) {
    expect(drawScore(score)).not.toMatch(/NaN|undefined/)
    // Exercises without a metre have no set bar length and are only drawn. In all others even the
    // first bar must be full, so an upbeat would fail.
    for (const bar of score.time ? readBars(score.notes) : []) {
      // Triplet lengths are not exact in binary, hence a close comparison instead of an equal one.
      expect(
        bar.reduce((sum, note) => sum + lengthOf(note), 0),
        title,
      ).toBeCloseTo(fraction(score.time!))
    }
  }
})
