import { perform } from '../../media/notation/performance'
import type { Sound } from '../../media/notation/score'
import { renderNotes, type NoteEvent } from '../../media/sound/synth'
import { renderTick } from '../../media/sound/ticks'
import type { Exercise } from './content/sightSinging'

/**
 * Synthesis blocks the process, and anybody may ask for a sound. So each is made once and never evicted: the keys are
 * the fixed content's own objects, which bounds the memory.
 */
function renderedOnce<Source = void>(render: (source: Source) => Buffer) {
  const rendered = new Map<Source, Buffer>()
  return (source: Source) => rendered.get(source) ?? rendered.set(source, render(source)).get(source)!
}

export const questionSound = renderedOnce((sound: Sound) => renderNotes(perform(sound)))

export const exerciseSound = renderedOnce(({ score, bpm }: Exercise) => renderNotes(perform({ ...score, bpm })))

/** The tuning tone a1, which examiners give before a question. */
export const standardTone = renderedOnce(() => renderNotes([{ midi: 69, start: 0, duration: 2.4 }]))

export const click = renderedOnce(() => renderTick(1250, 0.05))

export const beat = renderedOnce(() => renderTick(1050))

const barSeconds = 3

/** Calm bars that are played round and round. */
const chords = [
  [48, 55, 64, 67],
  [45, 52, 60, 64],
  [41, 53, 60, 69],
  [43, 50, 59, 67],
  [48, 55, 64, 72],
  [45, 57, 60, 64],
  [41, 48, 57, 65],
  [43, 55, 62, 65],
]
const broken: NoteEvent[] = chords.flatMap((chord, bar) =>
  [0, 1, 2, 3, 2, 1].map((tone, step) => ({
    midi: chord[tone]!,
    start: bar * barSeconds + step * 0.5,
    duration: 1.4,
    velocity: step ? 0.5 : 0.8,
  })),
)

export const backgroundMusic = renderedOnce(() => renderNotes(broken, chords.length * barSeconds))
