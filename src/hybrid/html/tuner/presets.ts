import type { TunerNote } from './notes'

export interface InstrumentPreset {
  name: string
  title: string
  /** Whether a tapped note sounds. */
  allowPlay: boolean
  notes: TunerNote[]
}

type Row = [name: string, upper: string, lower: string, frequency: number]

const pitchNames = ['C', 'C#', 'D', 'D#', 'E', 'F', 'F#', 'G', 'G#', 'A', 'A#', 'B']

/** C1 to B8 around A4 = 440 Hz. */
const genPianoNotes = (): TunerNote[] =>
  Array.from({ length: 96 }, (_, i) => {
    const value = i + 12
    const [name = '', upper = ''] = pitchNames[i % 12]!
    return { name, upper, lower: Math.floor(value / 12), frequency: 440 * 2 ** ((value - 57) / 12), value }
  })

const genNotes = (rows: Row[]): TunerNote[] =>
  rows.map(([name, upper, lower, frequency], value) => ({ name, upper, lower, frequency, value }))

/** Names that differ by a space count as different notes, such as the first string and the sixth. */
const guqin: Row[] = [
  ['C ', '', '一', 65.41],
  ['D ', '', '二', 73.42],
  ['F ', '', '三', 87.31],
  ['G ', '', '四', 98],
  ['A ', '', '五', 110],
  ['C', '', '六', 130.81],
  ['D', '', '七', 146.83],
]
const looseThird: Row = ['E', '', '三', 82.41]

const guitar: Row[] = [
  ['E ', '', '六', 82.41],
  ['A ', '', '五', 110],
  ['D ', '', '四', 146.83],
  ['G ', '', '三', 196],
  ['B ', '', '二', 246.94],
  ['E ', '', '一', 329.63],
]

const violin: Row[] = [
  ['G ', '', '四', 196],
  ['D ', '', '三', 293.66],
  ['A ', '', '二', 440],
  ['E ', '', '一', 659.26],
]

const strings = (name: string, title: string, rows: Row[]): InstrumentPreset => ({
  name,
  title,
  allowPlay: false,
  notes: genNotes(rows),
})

/** A preset's index is its number in the URL hash. */
export const items: InstrumentPreset[] = [
  { name: 'piano', title: '钢琴 A4=440hz', allowPlay: true, notes: genPianoNotes() },
  strings('guqin', '古琴-正调 1=F', guqin),
  strings('guqin_tight5', '古琴-紧五弦 1=bB', guqin.with(4, ['B', 'b', '五', 116.54])),
  strings('guqin_loose3', '古琴-慢三弦 1=C', guqin.with(2, looseThird)),
  strings('guqin_loose36', '古琴-慢三六弦 1=G', guqin.with(2, looseThird).with(5, ['B', '', '六', 123.47])),
  strings('guitar_nomal', '吉他-标准', guitar),
  strings('violin_nomal', '小提琴-标准', violin),
]

/** Falls back to the piano for an unknown index. */
export function presetOf(hash: string) {
  const position = parseInt(hash.slice(1))
  return items[position] ? position : 0
}
