/*
 * Lets an examinee's track be picked from two or typed as a number. Both ways ask `mayChange`
 * first and report through `onSaved` once the choice is stored. `typingFor` holds the examinee
 * between opening the input and confirming or cancelling it.
 */
import { shallowRef } from 'vue'
import { confirmTrack } from '@/common/school/recorderQuestions'
import { enterTrackNumber, pickTrack } from '@/common/school/tracks'
import { showToast } from '@/shell/feedback'
import type { TestRoomStudent } from '@contract/school/rooms'
import { useAction } from '../action'

interface TrackChoice {
  /**
   * A function, since the room may be handed over after setup.
   */
  testRoomID: () => string
  /** Says why not, too. */
  mayChange: (examinee: TestRoomStudent) => boolean
  failure: string
  onSaved: (examinee: TestRoomStudent) => void
}

/** Picking or typing an examinee's track in a recorder's list. */
export function useTrackChoice({ testRoomID, mayChange, failure, onSaved }: TrackChoice) {
  const { run } = useAction()
  /** Whose number is being typed. */
  const typingFor = shallowRef<TestRoomStudent>()

  async function selectTrack(examinee: TestRoomStudent, track: 1 | 2) {
    if (!mayChange(examinee)) return
    // Tapping the current track again doesn't clear it, and no question is asked.
    if (examinee.choose === track) return showToast('已选择的曲目不可取消，只能更改为其他曲目')
    if (!(await confirmTrack(examinee.choose, track))) return
    await run({
      send: () => pickTrack(examinee, testRoomID(), track),
      loading: 'Loading...',
      success: '曲目选择已保存',
      failure: '保存失败',
      unreachable: failure,
      // Runs on success only, so a failed save doesn't lead on to a recording.
      done: () => onSaved(examinee),
    })
  }

  function openTrackInput(examinee: TestRoomStudent) {
    if (mayChange(examinee)) typingFor.value = examinee
  }

  async function confirmTrackInput(digits: string) {
    const examinee = typingFor.value
    // If the number isn't accepted, `typingFor` stays set and the input remains open for another
    // try.
    if (!examinee || !(await enterTrackNumber(examinee, testRoomID(), digits, '正在保存...'))) return
    // Clears `typingFor`; the local `examinee` still holds whom to report.
    cancelTrackInput()
    onSaved(examinee)
  }

  function cancelTrackInput() {
    typingFor.value = undefined
  }

  return { typingFor, selectTrack, openTrackInput, confirmTrackInput, cancelTrackInput }
}
