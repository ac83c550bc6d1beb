/*
 * Makes up music theory questions at random. Each maker picks a tonic and a mode, builds the
 * scale, and works out the answer and explanation from its notes, so the two agree.
 * `theoryQuestion` chooses the maker by topic. The `others` lists are general pools that can
 * contain the right answer as well.
 */
import { pick } from '../../../kernel/random'
import { midiOf, signatureSteps, type Pitch } from '../../../media/notation/music'
import { chordOf, intervalName, scaleOf, type Mode } from '../../../media/notation/theory'
import type { QuizQuestion } from './quizQuestion'

const signs: Record<number, string> = { [-2]: '♭♭', [-1]: '♭', 0: '', 1: '♯', 2: '♯♯' }
/**
 * `step` counts from C as 0, and the sign stands before the letter: step 6 with alter -1 is "♭B".
 * The octave is not shown.
 */
const written = ({ step, alter }: Pitch) => `${signs[alter]}${'CDEFGAB'[step]}`

/** Notes that are common as tonics and roots. */
const tonics: Pitch[] = [
  ...[0, 1, 2, 3, 4, 5, 6].map((step) => ({ step, alter: 0, octave: 4 })),
  ...[2, 5, 6].map((step) => ({ step, alter: -1, octave: 4 })),
]

const intervals = [
  '小二度',
  '大二度',
  '小三度',
  '大三度',
  '纯四度',
  '增四度',
  '减五度',
  '纯五度',
  '小六度',
  '大六度',
  '小七度',
  '大七度',
]
const triads = ['大三和弦', '小三和弦', '增三和弦', '减三和弦']
const fiveNoteModes = ['宫调式', '商调式', '角调式', '徵调式', '羽调式'] as const

function interval(): QuizQuestion {
  const scale = scaleOf(pick(tonics), pick<Mode>(['自然大调', '和声小调']))
  // The lower note is one of the first four, which leaves several higher ones to pick from. The
  // slice ends before the last note, so that one is never the upper note.
  const place = Math.floor(Math.random() * 4)
  const [low, high] = [scale[place]!, pick(scale.slice(place + 1, -1))]
  const answer = intervalName(low, high)
  return {
    question: `由 ${written(low)} 向上到 ${written(high)} 构成的音程是`,
    answer,
    others: intervals,
    explanation: `${written(low)} 到 ${written(high)} 含 ${midiOf(high) - midiOf(low)} 个半音，为${answer}。`,
  }
}

function chord(): QuizQuestion {
  const scale = scaleOf(pick(tonics), pick<Mode>(['自然大调', '和声小调']))
  // A triad takes every other note, so place 3 reaches index 7 and the scale needs at least eight
  // notes. The first four degrees are enough for the four kinds in `triads`: major gives major and
  // minor ones, and harmonic minor adds the diminished on its second degree and the augmented on
  // its third.
  const place = Math.floor(Math.random() * 4)
  const tones = [0, 2, 4].map((step) => scale[place + step]!)
  const [root, third, fifth] = tones as [Pitch, Pitch, Pitch]
  return {
    question: `${tones.map(written).join('–')} 构成的和弦是`,
    answer: chordOf(tones)!.name!,
    others: triads,
    explanation: `根音到三音是${intervalName(root, third)}，根音到五音是${intervalName(root, fifth)}。`,
  }
}

function scale(): QuizQuestion {
  const mode = pick(fiveNoteModes)
  const tones = scaleOf(pick(tonics), mode)
  // A five-note scale has a single major third, four semitones wide, and its lower note is the
  // gong. The search covers each pair because the gong need not be the first note.
  const gong = tones.find((tone) => tones.some((other) => intervalFrom(tone, other) === 4))!
  return {
    question: `五声音阶 ${tones.map(written).join('–')} 是`,
    answer: `${written(tones[0]!)} ${mode}`,
    others: fiveNoteModes.map((other) => `${written(tones[0]!)} ${other}`),
    explanation: `唯一的大三度由 ${written(gong)} 开始，所以 ${written(gong)} 是宫音。`,
  }
}

/**
 * Wrapping at the octave finds the third even when its upper note lies below. With E at 64 and C
 * at 72, from C to E is (64 - 72 + 12) % 12 = 4.
 */
const intervalFrom = (low: Pitch, high: Pitch) => (midiOf(high) - midiOf(low) + 12) % 12

function keySignature(): QuizQuestion {
  const tonic = pick(tonics)
  const mode = pick<Mode>(['自然大调', '自然小调'])
  // The scale closes with the tonic again, so the first note is left out to avoid counting its
  // sign twice. The sum is positive for sharps and negative for flats: ♭E major has ♭A, ♭B and the
  // upper ♭E, which makes -3.
  const key = scaleOf(tonic, mode)
    .slice(1)
    .reduce((sum, { alter }) => sum + alter, 0)
  // A signature never mixes sharps and flats, so the sign of `key` serves for each step.
  const signed = signatureSteps(key).map((step) => written({ step, alter: Math.sign(key), octave: 4 }))
  const name = (count: number) => (count ? `${Math.abs(count)} 个${count > 0 ? '升' : '降'}号` : '没有升降号')
  return {
    question: `${written(tonic)} ${mode}的调号是`,
    answer: name(key),
    others: [-5, -4, -3, -2, -1, 1, 2, 3, 4, 5].map(name),
    explanation: key ? `依次是 ${signed.join('、')}。` : '它全部由基本音级组成。',
  }
}

/**
 * The keys are the topic names that callers send. A maker added here also joins the random choice
 * for unknown topics.
 */
const makers: Record<string, () => QuizQuestion> = { 音程: interval, 和弦: chord, 民族调式: scale, 调号: keySignature }

/** A new question of music theory, on the named topic when there is one of its name. */
export const theoryQuestion = (topic: string) =>
  (Object.hasOwn(makers, topic) ? makers[topic]! : pick(Object.values(makers)))()
