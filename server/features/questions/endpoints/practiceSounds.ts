/*
 * Serves the fixed sounds of the practice pages as WAV data: a tuning tone, looping background
 * music and two short ticks. The music is worked out as a list of notes at load, while rendering
 * sits inside the functions given to `open`.
 */
import { renderNotes, type NoteEvent } from '../../../media/sound/synth'
import { renderTick } from '../../../media/sound/ticks'
import { file, open, type Endpoints } from '../legacy'

/** The tuning tone a1, which examiners give before a question. */
const standardTone = open(() => file('audio/wav', renderNotes([{ midi: 69, start: 0, duration: 2.4 }])))

/**
 * Must equal the six steps of 0.5 seconds in a bar below, or bars would overlap or leave a gap.
 */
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
/**
 * Each chord is played up and down as tones 0, 1, 2, 3, 2, 1. A tone lasts 1.4 seconds and so
 * rings into the next two; the first of a bar is louder.
 */
const broken: NoteEvent[] = chords.flatMap((chord, bar) =>
  [0, 1, 2, 3, 2, 1].map((tone, step) => ({
    midi: chord[tone]!,
    start: bar * barSeconds + step * 0.5,
    duration: 1.4,
    velocity: step ? 0.5 : 0.8,
  })),
)
/**
 * Eight bars make 24 seconds. The length is given explicitly because the last tone starts at 23.5
 * and by itself would end at 24.9, past the point where the loop begins again.
 */
const background = open(() => file('audio/wav', renderNotes(broken, chords.length * barSeconds)))

export default {
  'GET /static/question/standardAudio.mp3': standardTone,
  'GET /playMP3/yy_bzy.mp3': standardTone,
  'GET /weixinMini_static/question/music/backgroundAudio.mp3': background,
  'GET /weixinMini_static/question/music/click.mp3': open(() => file('audio/wav', renderTick(1250, 0.05))),
  'GET /weixinMini_static/question/music/beat.mp3': open(() => file('audio/wav', renderTick(1050))),
} satisfies Endpoints
