import { midiOf, type Pitch } from './music'

const numerals = ['一', '二', '三', '四', '五', '六', '七', '八', '九', '十']
const perfect = [0, 3, 4]
const plainSizes = [0, 2, 4, 5, 7, 9, 11]

const diatonic = ({ step, octave }: Pitch) => 7 * octave + step

/** Names the interval from the lower to the higher note, such as "小三度". */
export function intervalName(low: Pitch, high: Pitch) {
  const steps = diatonic(high) - diatonic(low)
  const surplus = midiOf(high) - midiOf(low) - plainSizes[steps % 7]! - 12 * Math.floor(steps / 7)
  const qualities: Record<number, string> = perfect.includes(steps % 7)
    ? { '-2': '倍减', '-1': '减', 0: '纯', 1: '增', 2: '倍增' }
    : { '-3': '倍减', '-2': '减', '-1': '小', 0: '大', 1: '增', 2: '倍增' }
  return `${qualities[surplus]}${numerals[steps]}度`
}

/** Thirds, fifths and sevenths above the root, in semitones. */
const chordNames: Record<string, string> = {
  '4 7': '大三和弦',
  '3 7': '小三和弦',
  '4 8': '增三和弦',
  '3 6': '减三和弦',
  '4 7 10': '大小七和弦',
  '3 7 10': '小小七和弦',
  '4 7 11': '大大七和弦',
  '3 6 10': '减小七和弦',
  '3 6 9': '减减七和弦',
  '3 7 11': '小大七和弦',
  '4 8 11': '增大七和弦',
}
const inversions = ['原位', '第一转位', '第二转位', '第三转位']

/** Names a chord of stacked thirds and says which of its notes is in the bass. */
export function chordOf(pitches: Pitch[]) {
  const tones = [...pitches].sort((a, b) => midiOf(a) - midiOf(b))
  const above = (root: Pitch, tone: Pitch) => (tone.step - root.step + 7) % 7
  const root = tones.find((tone) => tones.every((other) => above(tone, other) % 2 === 0))
  if (!root) return undefined
  const stack = tones.filter((tone) => tone.step !== root.step).sort((a, b) => above(root, a) - above(root, b))
  const sizes = stack.map((tone) => (midiOf(tone) - midiOf(root) + 24) % 12).join(' ')
  return { root, name: chordNames[sizes], inversion: inversions[above(root, tones[0]!) / 2] }
}

/** The seven steps of each mode in semitones above its first note; the five-note modes leave two of them out. */
export const modes = {
  自然大调: [0, 2, 4, 5, 7, 9, 11],
  和声大调: [0, 2, 4, 5, 7, 8, 11],
  自然小调: [0, 2, 3, 5, 7, 8, 10],
  和声小调: [0, 2, 3, 5, 7, 8, 11],
  旋律小调: [0, 2, 3, 5, 7, 9, 11],
  宫调式: [0, 2, 4, NaN, 7, 9, NaN],
  商调式: [0, 2, NaN, 5, 7, NaN, 10],
  角调式: [0, NaN, 3, 5, NaN, 8, 10],
  徵调式: [0, 2, NaN, 5, 7, 9, NaN],
  羽调式: [0, NaN, 3, 5, 7, NaN, 10],
} as const

export type Mode = keyof typeof modes

/** The scale upwards from its first note to the octave. */
export function scaleOf(tonic: Pitch, mode: Mode): Pitch[] {
  return [...modes[mode], 12].flatMap((size, place) => {
    if (Number.isNaN(size)) return []
    const step = tonic.step + place
    const natural = { step: step % 7, octave: tonic.octave + Math.floor(step / 7), alter: 0 }
    return [{ ...natural, alter: midiOf(tonic) + size - midiOf(natural) }]
  })
}
