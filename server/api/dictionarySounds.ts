/*
 * Renders the music dictionary's chords and pieces to WAV on request. Each route supplies note
 * events, and `sound` turns them into audio or answers 404 when there are none.
 */
import { file, open, refuse, type Endpoints } from '../kernel/endpoint'
import { moonlight } from '../seed/music/moonlight'
import { chordKeys, chordMelody, progressionMelody } from '../sound/chords'
import { renderNotes, type NoteEvent } from '../sound/synth'

const sound = (notes: NoteEvent[] | undefined) =>
  notes ? file('audio/wav', renderNotes(notes)) : refuse('没有这段音频', 404)

export default {
  'GET /static/musicDictionary/audio/chords/:clef/:name': open(({ params }) => {
    // An unknown chord gives no keys, and `&&` passes that on to `sound`.
    const keys = chordKeys(params.clef!, params.name!.replace('.mp3', ''))
    return sound(keys && chordMelody(keys))
  }),
  'GET /static/musicDictionary/audio/moonlight.mp3': open(() => sound(moonlight)),
  'GET /static/musicDictionary/audio/:name': open(({ params }) => sound(progressionMelody(params.name!))),
} satisfies Endpoints
