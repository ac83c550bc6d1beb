/*
 * Pins down how a chord is spelled, named, stored, changed and read from text. Tables of rows
 * drive most cases, each checking plain return values, so the tests share no changing state and
 * can run in any order.
 */
import { describe, expect, it } from 'vitest'
import {
  availableInversions,
  chordFile,
  chordNotes,
  currentInversionDesc,
  displayChordName,
  enharmonicName,
  firstChord,
  inversionError,
  parseChordFromString,
  withType,
  type Chord,
} from './chordModel'

/**
 * Fields left out come from `firstChord`; the row with just `rootNote` 'C' relies on it being a
 * major chord in root position.
 */
const chord = (changes: Partial<Chord>): Chord => ({ ...firstChord, ...changes })

describe('a chord', () => {
  // An inversion moves the lowest notes to the end: E minor is E G B, its first inversion G B E. A
  // triad asked for its third stays in root order, an unknown type leaves the root alone, and an
  // unknown root yields undefined.
  it.each([
    ['C', 'major', 'root', 'C E G'],
    ['B', 'aug', 'root', 'B D#/Eb G'],
    ['A', 'add9', 'root', 'A C#/Db E B'],
    ['E', 'minor', 'first', 'G B E'],
    ['C#/Db', '7', 'second', 'G#/Ab B C#/Db F'],
    ['F', 'maj7', 'third', 'E F A C'],
    ['C', 'major', 'third', 'C E G'],
    ['D', 'unknown', 'first', 'D'],
    ['H', 'major', 'root', undefined],
  ])('%s %s, %s: %s', (rootNote, chordType, inversion, notes) => {
    expect(chordNotes({ rootNote, chordType, inversion })?.join(' ')).toBe(notes)
  })

  // File names spell the accidental as a word: G#/Ab gives "Gsharp", or "Aflat" with
  // `useEnharmonic`. Natural roots have no other name.
  it.each([
    [{ rootNote: 'C' }, 'C', '', 'C_major_root'],
    [{ rootNote: 'B', chordType: 'm7' }, 'Bm7', '', 'B_m7_root'],
    [{ rootNote: 'G#/Ab', chordType: 'dim' }, 'G#dim', 'Abdim', 'Gsharp_dim_root'],
    [{ rootNote: 'G#/Ab', chordType: 'dim', useEnharmonic: true }, 'Abdim', 'G#dim', 'Aflat_dim_root'],
    [{ rootNote: 'A#/Bb', chordType: 'm7', inversion: 'third', useEnharmonic: true }, 'Bbm7', 'A#m7', 'Bflat_m7_third'],
  ])('%o is called %s, also "%s", and stored as %s', (changes, name, otherName, file) => {
    expect([displayChordName(chord(changes)), enharmonicName(chord(changes)), chordFile(chord(changes))]).toEqual([
      name,
      otherName,
      file,
    ])
  })

  it.each([
    ['major', 3, '只有七和弦才有第三转位'],
    ['dim', 3, '只有七和弦才有第三转位'],
    ['maj7', 4, ''],
    ['add9', 1, '加九和弦只能使用原位'],
    ['sus2', 1, '挂二和弦只能使用原位'],
  ])('of type %s has %d inversions and refuses the third with "%s"', (type, count, error) => {
    expect(availableInversions(type)).toHaveLength(count)
    expect(inversionError(type, 'third')).toBe(error)
    // Starts from a seventh chord in third inversion: changing to `maj7` keeps it, while a type
    // that refuses it falls back to the root position.
    expect(withType(chord({ chordType: '7', inversion: 'third' }), type).inversion).toBe(error ? 'root' : 'third')
  })

  it('keeps an inversion that the new type allows', () => {
    expect(withType(chord({ inversion: 'second' }), 'minor').inversion).toBe('second')
  })

  it('describes the inversion by the family of its type', () => {
    expect(currentInversionDesc(chord({ chordType: 'm7', inversion: 'first' }))).toContain('七音')
    expect(currentInversionDesc(chord({ chordType: 'aug', inversion: 'first' }))).not.toContain('七音')
  })

  it.each([
    ['Am', 'A', 'minor'],
    ['F#7', 'F#/Gb', '7'],
    ['Bbmaj7', 'A#/Bb', 'maj7'],
    ['G', 'G', 'major'],
    ['Cmin', 'C', undefined],
    ['Cb', undefined, 'major'],
    ['Hm', undefined, undefined],
  ])('is read from "%s"', (text, root, type) => {
    // Root and type are recognised separately, so "Cmin" still yields its root. `toEqual` ignores
    // undefined properties, which lets one expectation cover partial results.
    expect(parseChordFromString(text)).toEqual(root || type ? { root, type } : {})
  })
})
