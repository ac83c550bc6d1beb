/*
 * Leads from the tap on an examinee to the upload of a video from the album. The track is settled
 * first: a fixed one needs nothing, a picked one waits in choosingTrack until confirmTrack has
 * saved it, and otherwise a number is asked for. Every way then leads to pickVideo, which checks
 * the file and hands it over. An upload still running blocks the start of another.
 */
import { shallowRef, type Ref } from 'vue'
import { isSending } from '@/common/recording/uploadQueue'
import { uploadsOf } from '@/common/school/examineeUploads'
import { examineeInName } from '@/common/school/recordingNames'
import { askTrackNumber, pickTrack, trackModeOf } from '@/common/school/tracks'
import { useTimers } from '@/mixins/timers'
import { showModal, showToast } from '@/shell/feedback'
import { localFile, releasePath } from '@/shell/localFiles'
import { canOpenPicker, pickFiles } from '@/shell/media'
import { getVideoInfo } from '@/shell/videoFiles'
import { withLoading } from '@/utils/request'
import type { TestRoomInfo, TestRoomStudent } from '@contract/school/rooms'
import { problemOfVideo, uploadAlbumVideo } from './albumVideo'

/**
 * Milliseconds between the answer about the track number and the picker.
 */
const PICKER_DELAY = 800

/** Whose album video was sent last. Like its upload, it outlives the page. */
let latest: TestRoomStudent | undefined

const isUploading = (examinee?: TestRoomStudent) => examinee !== undefined && uploadsOf(examinee).some(isSending)

/** "选择视频": settles the track, picks a video from the album, checks it and uploads it, one at a time. */
export function useAlbumUpload(testRoomID: string, room: Ref<TestRoomInfo | undefined>) {
  const { after } = useTimers()
  /** The examinee for whom the track selector is open. */
  const choosingTrack = shallowRef<TestRoomStudent>()

  function refuseWhileUploading(examinee: TestRoomStudent) {
    // The last upload blocks this one even if it belongs to another examinee. Before the first
    // upload latest is undefined, for which isUploading answers false.
    const busy = [latest, examinee].find(isUploading)
    if (busy) showToast(`考生${busy.testStudentName}正在上传`)
    return busy !== undefined
  }

  /** The app's own recorders write the examinee's name into the file's. */
  async function isRightExaminee({ testStudentName }: TestRoomStudent, fileName: string) {
    const shown = examineeInName(fileName)
    // A file name that tells no examinee passes without a question.
    if (!shown || shown === testStudentName) return true
    const content = `这段视频录制的是考生${shown}，要作为考生${testStudentName}的视频上传吗？`
    return showModal({ title: '考生姓名不一致', content, confirmText: '仍然上传' })
  }

  async function pickVideo(examinee: TestRoomStudent) {
    if (!examinee.ID) return showToast('考生信息异常，请重新选择')
    const question = { content: `请选择考生${examinee.testStudentName}的视频`, confirmText: '选择视频' }
    // Browsers open a file picker only soon after a tap. If the steps before took too long, the
    // button of this question provides a fresh one.
    if (!canOpenPicker() && !(await showModal(question))) return
    const [file] = await pickFiles({ accept: 'video/*' })
    if (!file) return
    // If the video can't be read, info is undefined: the length then refuses nothing and is passed
    // on as 0 seconds.
    const info = await withLoading('读取视频...', () => getVideoInfo(file.path).catch(() => undefined))
    // The file's content is fetched before its path is released; after that only the blob is used.
    const video = await localFile(file.path)
    releasePath(file.path)
    const problem = problemOfVideo(file.size, info?.duration, room.value?.palyTimeLong)
    if (problem) return showToast(problem, { icon: 'error' })
    if (!(await isRightExaminee(examinee, file.name))) return
    // Asked a second time, because another upload may have begun while the picker or a question
    // was open.
    if (refuseWhileUploading(examinee)) return
    latest = examinee
    await uploadAlbumVideo(examinee, video, Math.ceil(info?.duration || 0), room.value)
  }

  async function chooseVideo(examinee: TestRoomStudent) {
    if (refuseWhileUploading(examinee)) return
    const mode = trackModeOf(examinee)
    if (mode === 'fixed') await pickVideo(examinee)
    else if (mode === 'picked') choosingTrack.value = examinee
    else if (await askTrackNumber(examinee, room.value?.ID ?? testRoomID))
      after(PICKER_DELAY, () => pickVideo(examinee))
  }

  async function confirmTrack(track: 1 | 2) {
    // Set by chooseVideo for a picked track, so confirmTrack may be called only while an examinee
    // is held there.
    const examinee = choosingTrack.value!
    const save = () => pickTrack(examinee, room.value?.ID ?? testRoomID, track)
    // An error becomes null and leads to the failure message, whereas an undefined reply ends
    // silently.
    const reply = await withLoading('保存中...', save).catch(() => null)
    if (reply?.code === 200) await pickVideo(examinee)
    else if (reply !== undefined) showToast('曲目选择失败')
  }

  /** The examinee whose album video is on its way. */
  const currentUpload = () => (isUploading(latest) ? latest : undefined)

  return { choosingTrack, chooseVideo, confirmTrack, currentUpload }
}
