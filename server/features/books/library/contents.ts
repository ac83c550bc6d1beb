/*
 * Builds the contents of the library's books as lists of pages, each a function that returns
 * blocks. The exported builders gather their items, such as tonalities, terms or exercises, and
 * `inPages` divides them and defers turning them into blocks. Notation is derived from music
 * theory helpers or composed from a fixed variant, so a page comes out the same each time it is
 * asked for.
 */
import { periodsInfo } from '@contract/music/periodsInfo'
import { terms } from '@contract/music/terms'
import { readPitch, writePitch } from '../../../media/notation/music'
import { chordOf, intervalName, scaleOf } from '../../../media/notation/theory'
import { exercises } from '../../questions/content/sightSinging'
import type { Block } from '../pages/blocks'
import { composeEtude, type EtudeStyle, type Tonality } from './etudes'

/** A function, so that nothing is composed until the page is asked for. */
export type Page = () => Block[]

const ETUDES_ON_PAGE = 3

/**
 * The number of pages is known at once, while `blocksOf` runs only when a page is called. Seven
 * items at three a page make three pages, the last with one item; an empty list makes none.
 */
const inPages = <Item>(items: Item[], perPage: number, blocksOf: (item: Item) => Block[]) =>
  Array.from(
    { length: Math.ceil(items.length / perPage) },
    (_, page): Page =>
      () =>
        items.slice(page * perPage, (page + 1) * perPage).flatMap(blocksOf),
  )

const scaleIn = ({ tonic, mode }: Tonality) => scaleOf(readPitch(tonic), mode)

/** The etudes take the tonalities in turn. */
export const etudePages = (pageCount: number, tonalities: Tonality[], style: Omit<EtudeStyle, 'tonality'> = {}) =>
  inPages([...Array(pageCount * ETUDES_ON_PAGE).keys()], ETUDES_ON_PAGE, (place) => {
    // With three tonalities, place 4 takes the one at index 1.
    const tonality = tonalities[place % tonalities.length]!
    // Mixes page count and key into the seed, so that books differ although their places all start
    // at 0. Adding 6 keeps the term from going negative, as keys go down to -6. For 9 pages in C
    // major, place 0 gives 2000 * 15 = 30000. Changing a book's page count changes all its
    // melodies.
    const variant = place + 2000 * (pageCount + tonality.key + 6)
    return [
      { heading: `第 ${place + 1} 条\u3000${style.isRhythmOnly ? '' : tonality.name}` },
      { score: composeEtude({ ...style, tonality }, variant) },
    ]
  })

export const scalePages = (tonalities: Tonality[]) =>
  inPages(tonalities, 3, (tonality) => {
    // Each tonality gets two staves, up and down. The scale is copied first because `reverse`
    // works in place.
    const scale = scaleIn(tonality).map(writePitch)
    return [
      { heading: `${tonality.name}音阶` },
      ...[scale, [...scale].reverse()].map((tones) => ({ score: { notes: tones.join(' '), key: tonality.key } })),
    ]
  })

export const intervalPages = (tonalities: Tonality[]) =>
  inPages(tonalities, 3, (tonality) => {
    // Each further tone is sounded together with the tonic, and the text names the intervals in
    // the same order.
    const [tonic, ...others] = scaleIn(tonality)
    const notes = others.map((tone) => `${writePitch(tonic!)}+${writePitch(tone)}`).join(' ')
    return [
      { heading: `${tonality.name}主音上的音程` },
      { score: { notes, key: tonality.key } },
      { text: `依次为：${others.map((tone) => intervalName(tonic!, tone)).join('、')}。` },
    ]
  })

/** `size` is 3 for triads and 4 for seventh chords. */
export const chordPages = (tonalities: Tonality[], size: number) =>
  inPages(tonalities, 3, (tonality) => {
    // Keeps seven tones, so that the copy an octave higher continues the scale without repeating a
    // tone.
    const scale = scaleIn(tonality).slice(0, 7)
    const twoOctaves = [...scale, ...scale.map((tone) => ({ ...tone, octave: tone.octave + 1 }))]
    // Stacks thirds by taking every second tone: root 0 with size 3 takes 0, 2 and 4. The highest
    // case, root 6 with size 4, reaches index 12 of 14, hence the second octave.
    const chords = scale.map((_, root) => Array.from({ length: size }, (_, third) => twoOctaves[root + 2 * third]!))
    return [
      { heading: `${tonality.name}的各级和弦` },
      { score: { notes: chords.map((chord) => chord.map(writePitch).join('+')).join(' '), key: tonality.key } },
      { text: `依次为：${chords.map((chord) => chordOf(chord)?.name).join('、')}。` },
    ]
  })

/**
 * The terms are filtered when the book is defined, not when a page is drawn.
 */
export const termPages = (category: string) =>
  inPages(
    terms.filter((term) => term.category === category),
    6,
    ({ title, brief = '' }) => [{ heading: title }, { text: brief }],
  )

/**
 * One period fills a page. The two wide spaces indent the background as a Chinese paragraph.
 */
export const historyPages = () =>
  inPages(Object.values(periodsInfo), 1, ({ name, years, background, features }) => [
    { heading: `${name}（${years}）` },
    { text: `\u3000\u3000${background}` },
    { heading: '主要特征' },
    ...features.map((feature, place) => ({ text: `${place + 1}. ${feature}` })),
  ])

/** The sight-singing exercises whose knowledge point begins with `subject`. */
export const exercisePages = (subject: string) =>
  inPages(
    Object.entries(exercises).flatMap(([point, list]) => (point.startsWith(subject) ? list : [])),
    ETUDES_ON_PAGE,
    ({ title, score }) => [{ heading: title }, { score }],
  )
