/*
 * Keeps one reactive chord together with the state of its inversion menu and scroll target. The
 * actions write into that same object, so whoever holds it sees the changes. An optional text
 * replaces the initial root and type.
 */
import { reactive, ref } from 'vue'
import { useTimers } from '@/mixins/timers'
import { showToast } from '@/shell/feedback'
import {
  firstChord,
  inversionError,
  isSpecialChord,
  parseChordFromString,
  rootItemId,
  withType,
  type Chord,
} from '@contract/music/chordModel'
import type { ChordChoice } from '@contract/music/chordTables'

/** The selected chord and the actions that change it. */
export function useChord(text: string | undefined) {
  // Copied, so that the actions don't alter the shared firstChord.
  const chord = reactive<Chord>({ ...firstChord })
  const showInversionDropdown = ref(false)
  const scrollIntoViewId = ref('')
  const { after } = useTimers()

  // An omitted root or type keeps its current value, but the inversion returns to 'root'. Clef and
  // enharmonic spelling are left alone.
  const choose = ({ root = chord.rootNote, type = chord.chordType }: Partial<ChordChoice>) =>
    Object.assign(chord, { rootNote: root, chordType: type, inversion: 'root' })

  if (text) choose(parseChordFromString(text))

  return {
    chord,
    showInversionDropdown,
    scrollIntoViewId,
    choose,
    selectRootNote: (rootNote: string) => Object.assign(chord, { rootNote }),
    selectChordType(type: string) {
      Object.assign(chord, withType(chord, type))
      // The toggle ignores special chords, so a menu left open here could not be closed with it.
      if (isSpecialChord(type)) showInversionDropdown.value = false
    },
    toggleInversionDropdown() {
      if (!isSpecialChord(chord.chordType)) showInversionDropdown.value = !showInversionDropdown.value
    },
    selectInversion(inversion: string) {
      const error = inversionError(chord.chordType, inversion)
      // A refused inversion leaves the chord unchanged and the menu open.
      if (error) return showToast(error)
      chord.inversion = inversion
      showInversionDropdown.value = false
    },
    toggleStaffClef() {
      chord.staffClef = chord.staffClef === 'treble' ? 'bass' : 'treble'
    },
    toggleEnharmonic() {
      chord.useEnharmonic = !chord.useEnharmonic
      showToast(`已切换到${chord.useEnharmonic ? '降号' : '升号'}记谱`, { duration: 1500 })
    },
    /** Reset after use, so that the same root can be scrolled to again. */
    scrollToRootNote(rootNote: string) {
      scrollIntoViewId.value = rootItemId(rootNote)
      after(300, () => {
        scrollIntoViewId.value = ''
      })
    },
  }
}
