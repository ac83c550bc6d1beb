/** A position is a distance in semitones above C; two names are the sharp and the flat spelling. */
export const rootNotes = ['C', 'C#/Db', 'D', 'D#/Eb', 'E', 'F', 'F#/Gb', 'G', 'G#/Ab', 'A', 'A#/Bb', 'B']

/**
 * One row of the chord table. The id links a chord to its row, while the short form serves both to
 * build a displayed name and to recognise a typed one.
 */
interface ChordType {
  /**
   * Any id that contains the character 7 counts as a seventh chord and gets the third inversion,
   * so maj7 and m7 qualify and add9 doesn't.
   */
  id: string
  name: string
  /** What follows the root in a chord's name. */
  short: string
  /** Semitones above the root, lowest first. */
  tones: number[]
}

/**
 * Ids and short forms share one lookup when a symbol is parsed, and the first match wins, so no
 * row may reuse another's value: "Cm" leaves "m", which matches the short form of minor. Offsets
 * wrap around the twelve roots: add9 on C turns 14 into position 2, which is D.
 */
export const chordTypes: ChordType[] = [
  { id: 'major', name: '大三和弦', short: '', tones: [0, 4, 7] },
  { id: 'minor', name: '小三和弦', short: 'm', tones: [0, 3, 7] },
  { id: '7', name: '属七和弦', short: '7', tones: [0, 4, 7, 10] },
  { id: 'maj7', name: '大七和弦', short: 'maj7', tones: [0, 4, 7, 11] },
  { id: 'm7', name: '小七和弦', short: 'm7', tones: [0, 3, 7, 10] },
  { id: 'dim', name: '减三和弦', short: 'dim', tones: [0, 3, 6] },
  { id: 'aug', name: '增三和弦', short: 'aug', tones: [0, 4, 8] },
  { id: 'sus4', name: '挂四和弦', short: 'sus4', tones: [0, 5, 7] },
  { id: 'sus2', name: '挂二和弦', short: 'sus2', tones: [0, 2, 7] },
  { id: 'add9', name: '加九和弦', short: 'add9', tones: [0, 4, 7, 14] },
]

/** Chords without inversions, by the name used in the error message. */
export const specialChords: Record<string, string> = { sus4: '挂四', sus2: '挂二', add9: '加九' }

/**
 * An inversion rotates the tone list instead of changing it: with 1 moved, C, E, G becomes E, G,
 * C.
 */
interface Inversion {
  id: string
  name: string
  /** Tones that move from the bottom to the top. */
  moved: number
}

/**
 * The order matters, because the choices for a chord type are cut from the front: the first entry
 * for special chords, the first three for triads, all four for sevenths. Moving 3 tones of a triad
 * would leave none at the bottom, so the notes then stay in root position.
 */
export const inversions: Inversion[] = [
  { id: 'root', name: '原位', moved: 0 },
  { id: 'first', name: '第一转位', moved: 1 },
  { id: 'second', name: '第二转位', moved: 2 },
  { id: 'third', name: '第三转位', moved: 3 },
]

/**
 * Has no entry for the third inversion, since a triad has no fourth tone to put in the bass; a
 * lookup of it falls back to an empty text.
 */
const triadInversions: Record<string, string> = {
  root: '根音在最低声部，和弦结构保持不变。',
  first: '三音在最低声部，和弦从低到高排列为：三音、五音、根音。',
  second: '五音在最低声部，和弦从低到高排列为：五音、根音、三音。',
}

export const inversionDesc: Record<'triad' | 'seventh', Record<string, string>> = {
  triad: triadInversions,
  seventh: {
    root: '根音在最低声部，完整的七和弦结构。',
    first: '三音在最低声部，和弦从低到高排列为：三音、五音、七音、根音。',
    second: '五音在最低声部，和弦从低到高排列为：五音、七音、根音、三音。',
    third: '七音在最低声部，和弦从低到高排列为：七音、根音、三音、五音。',
  },
}

export const clefInfo = {
  treble: {
    label: '高音谱号',
    description: '高音谱号，适合表示高音域的乐器或声部，如小提琴、长笛、女高音等。',
  },
  bass: {
    label: '低音谱号',
    description: '低音谱号，适合表示中低音域的乐器或声部，如大提琴、低音提琴、男低音等。',
  },
}

/**
 * Derived from the keys above, so a clef added there widens this type by itself.
 */
export type Clef = keyof typeof clefInfo

export interface ChordChoice {
  /**
   * Has to equal a whole entry of the root list, so a black key needs both names, as in "A#/Bb".
   */
  root: string
  type: string
}

/**
 * Each display text equals the root plus the short form of its type, as A and minor give "Am";
 * nothing computes it here, so a changed short form has to be carried over by hand.
 */
export const commonChords: (ChordChoice & { display: string })[] = [
  { root: 'C', type: 'major', display: 'C' },
  { root: 'C', type: 'minor', display: 'Cm' },
  { root: 'C', type: '7', display: 'C7' },
  { root: 'G', type: 'major', display: 'G' },
  { root: 'G', type: '7', display: 'G7' },
  { root: 'D', type: 'major', display: 'D' },
  { root: 'D', type: 'minor', display: 'Dm' },
  { root: 'A', type: 'major', display: 'A' },
  { root: 'A', type: 'minor', display: 'Am' },
  { root: 'E', type: 'major', display: 'E' },
  { root: 'E', type: 'minor', display: 'Em' },
  { root: 'F', type: 'major', display: 'F' },
]

/**
 * The degrees are fixed relative to C major and don't follow another chosen root: G lies 7
 * semitones above C and is its fifth degree.
 */
export const relatedChords: (ChordChoice & { name: string; description: string })[] = [
  { root: 'G', type: 'major', name: 'G', description: 'C的五级和弦（属和弦）' },
  { root: 'F', type: 'major', name: 'F', description: 'C的四级和弦（下属和弦）' },
  { root: 'A', type: 'minor', name: 'Am', description: 'C的六级和弦（相对小调）' },
  { root: 'D', type: 'minor', name: 'Dm', description: 'C的二级和弦' },
  { root: 'E', type: 'minor', name: 'Em', description: 'C的三级和弦' },
]
