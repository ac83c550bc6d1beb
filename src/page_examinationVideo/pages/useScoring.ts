/*
 * Loads what the judge needs for one examinee and saves the score after a confirmation. The IDs
 * come from the page's query. The details and the question whether a score is still due are loaded
 * separately, and both are fetched again after every attempt to save.
 */
import { ref } from 'vue'
import { videoAddress } from '@/common/school/videoAddress'
import { checkScored, getStudentScores, getTracks, saveScore } from '@/interface/school/rooms'
import { useAction } from '@/mixins/action'
import { useLoaded } from '@/mixins/loaded'
import { useUnsavedInput } from '@/mixins/unsavedInput'
import { showModal, showToast } from '@/shell/feedback'
import { usePage } from '@/shell/page'
import type { Attempt } from '@/utils/attempt'
import { problemOfScore, trackText } from './scores'

/** One examinee's videos and scores, and the judge's own score until it is saved. */
export function useScoring() {
  const { query, opener } = usePage<'page_examinationVideo/pages/examScoreDetail'>()
  const { testStudentID = '', testRoomID = '', testID = '' } = query
  const examinee = { testStudentID, testRoomID }

  const details = useLoaded(async () => {
    // Failing to get the tracks costs only the track's name, which becomes 未知曲目; failing to get
    // the scores fails the whole load.
    const [tracks, record] = await Promise.all([
      getTracks(testStudentID, testID, testRoomID).catch(() => undefined),
      getStudentScores(examinee),
    ])
    // Tells the opening page which video is shown, on every load that brings a record.
    if (record) opener.emit('videoShown', record.videoID)
    return record && { ...record, videoUrl: record.videoUrl.map(videoAddress), track: trackText(tracks?.[0]) }
  })

  const isUnscored = useLoaded(async () => {
    const reply = await checkScored(examinee)
    if (!reply) return undefined
    // 202 means that the score is still due and 200 that it is there. Any other code gives null,
    // which stays distinct from the undefined of a missing reply.
    return [200, 202].includes(reply.code) ? reply.code === 202 : null
  })

  const score = ref('')
  const comment = ref('')
  const { isBusy, run } = useAction()
  // Input counts as unsaved only while a score is known to be due, so text left in the fields
  // after saving doesn't hold the judge back.
  useUnsavedInput(() => isUnscored.data.value === true && !!(score.value || comment.value))
  const reload = () => Promise.all([details.reload(), isUnscored.reload()])

  async function save() {
    // The pattern in problemOfScore allows no spaces, so they are trimmed first, and the trimmed
    // text is what gets sent.
    const typed = score.value.trim()
    const problem = problemOfScore(typed)
    if (problem) return showToast(problem)
    if (!(await showModal({ title: '温馨提示', content: '确认分数后将无法更改，请仔细核对后提交!' }))) return
    const send = (attempt: Attempt) => saveScore(examinee, details.data.value?.videoID, typed, comment.value, attempt)
    // A code of 200 shows that a score is stored, so it is handed on as a successful reply;
    // anything else leaves the outcome open.
    const findOutcome = async () =>
      (await checkScored(examinee))?.code === 200 ? { code: 200, data: undefined } : undefined
    // Set at once, so that the typed score no longer counts as unsaved while the reload is
    // running.
    if (await run({ send, findOutcome, success: '保存成功', failure: '保存失败' })) isUnscored.data.value = false
    // Also after a failure: the reply may have been lost, or the examinee has another video now.
    await reload()
  }

  void reload()
  return { details, isUnscored, score, comment, isBusy, save, reload }
}
