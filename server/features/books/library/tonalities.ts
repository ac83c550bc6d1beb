/*
 * Lists the tonalities the library composes in, each with its tonic, mode and key signature. A
 * positive `key` counts sharps and a negative one flats.
 */
import type { Mode } from '../../../media/notation/theory'
import type { Tonality } from './etudes'

const inMode = (mode: Mode, rows: [name: string, tonic: string, key: number][]) =>
  rows.map(([name, tonic, key]): Tonality => ({ name, tonic, key, mode }))

/**
 * Ordered by growing number of accidentals. The catalogue takes the first three as easy keys and
 * the first as C major, and numbers books by this order.
 */
export const majorKeys = inMode('自然大调', [
  ['C大调', 'c4', 0],
  ['G大调', 'g4', 1],
  ['F大调', 'f4', -1],
  ['D大调', 'd4', 2],
  ['降B大调', 'bb3', -2],
  ['A大调', 'a3', 3],
  ['降E大调', 'eb4', -3],
  ['E大调', 'e4', 4],
  ['降A大调', 'ab3', -4],
  ['B大调', 'b3', 5],
  ['降D大调', 'db4', -5],
  ['升F大调', 'f#4', 6],
])

export const minorKeys = inMode('自然小调', [
  ['a小调', 'a3', 0],
  ['e小调', 'e4', 1],
  ['d小调', 'd4', -1],
  ['b小调', 'b3', 2],
  ['g小调', 'g4', -2],
  ['升f小调', 'f#4', 3],
  ['c小调', 'c4', -3],
  ['升c小调', 'c#4', 4],
  ['f小调', 'f4', -4],
  ['升g小调', 'g#3', 5],
  ['降b小调', 'bb3', -5],
  ['降e小调', 'eb4', -6],
])

/**
 * All five share the tones of C, D, E, G and A and differ in their tonic, hence key 0.
 */
export const pentatonicModes = [
  ...inMode('宫调式', [['C宫调式', 'c4', 0]]),
  ...inMode('商调式', [['D商调式', 'd4', 0]]),
  ...inMode('角调式', [['E角调式', 'e4', 0]]),
  ...inMode('徵调式', [['G徵调式', 'g4', 0]]),
  ...inMode('羽调式', [['A羽调式', 'a3', 0]]),
]
