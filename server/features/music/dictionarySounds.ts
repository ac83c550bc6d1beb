/*
 * Synthesizes the dictionary's chords, progressions and the moonlight excerpt on request. The
 * answers are WAV data although the requested names may end in .mp3.
 */
import { dictionarySounds } from '@contract/music'
import { file, implement, refuse } from '../../kernel/endpoint'
import { chordKeys, chordMelody, progressionMelody } from '../../media/sound/chords'
import { renderNotes, type NoteEvent } from '../../media/sound/synth'
import { moonlight } from './content/moonlight'

const sound = (notes: NoteEvent[] | undefined) =>
  notes ? file('audio/wav', renderNotes(notes)) : refuse('没有这段音频', 404)

export default implement(dictionarySounds, {
  'GET /static/musicDictionary/audio/chords/:clef/:name': ({ fields }) => {
    // Without keys for the clef and name, undefined passes through to the 404.
    const keys = chordKeys(fields.clef, fields.name.replace('.mp3', ''))
    return sound(keys && chordMelody(keys))
  },
  'GET /static/musicDictionary/audio/moonlight.mp3': () => sound(moonlight),
  'GET /static/musicDictionary/audio/:name': ({ fields }) => sound(progressionMelody(fields.name)),
})
