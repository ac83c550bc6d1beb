/*
 * Connects the course form to the upload and offers the page its progress, submission and
 * cancelling. submit checks the form and passes send to the shared action, and send runs the
 * upload under an abort signal. One uploader serves the whole lifetime of the composable, so
 * submitting again after a failure or a stop continues where it ended.
 */
import { onScopeDispose, ref } from 'vue'
import type { VideoInfo } from '@/common/courses/pickedVideo'
import { useAction } from '@/mixins/action'
import { changesOf, useUnsavedInput } from '@/mixins/unsavedInput'
import { emitAppEvent } from '@/shell/appEvents'
import { showModal, showToast } from '@/shell/feedback'
import { localFile, releasePath } from '@/shell/localFiles'
import { replacePage } from '@/shell/pageStack'
import { courseFormProblem, type CourseForm } from './courseForm'
import { createCourseUpload } from './courseUpload'
import type { StepProgress } from './resumableSteps'

export function useCourseSubmit(form: CourseForm, video?: VideoInfo) {
  const { isBusy, run } = useAction()
  const isChanged = changesOf(() => form)
  // Unsaved input is not reported while a submission is running.
  useUnsavedInput(() => !isBusy.value && isChanged())
  const upload = createCourseUpload()
  const isUploading = ref(false)
  const progress = ref<StepProgress>({ label: '', percent: 0 })
  const hasVideo = ref(!!video)
  let running: AbortController | undefined

  // Checks at once whether the file can still be found. The catch keeps the promise from
  // rejecting, so send can simply await it and then read hasVideo.
  const videoCheck = video && localFile(video.videoPath).catch(() => (hasVideo.value = false))

  // Leaving the page stops a running upload before the video file is released.
  onScopeDispose(() => {
    running?.abort()
    if (video) releasePath(video.videoPath)
  })

  async function send() {
    await videoCheck
    if (!video || !hasVideo.value) throw new Error('未找到视频信息')
    // A new controller for each submission, since an aborted signal stays aborted.
    const { signal } = (running = new AbortController())
    isUploading.value = true
    try {
      await upload(form, video, signal, (current) => (progress.value = current))
      emitAppEvent('coursesChanged')
      return { code: 200, data: undefined }
    } catch (error) {
      // A stop requested by the user is no failure, so send then returns undefined instead of
      // throwing.
      if (!signal.aborted) throw error
    } finally {
      isUploading.value = false
    }
  }

  async function submit() {
    const problem = courseFormProblem(form)
    if (problem) return showToast(problem)
    const leave = { after: 1500, by: () => replacePage('pages/pushCourse/over/over') }
    await run({ send, success: '提交成功', failure: '提交失败', leave })
  }

  async function cancel() {
    const question = { title: '提示', content: '确定要停止上传吗？已填写的内容会保留。' }
    // The upload goes on while the question is open, and only a confirmed answer aborts it.
    if (await showModal({ ...question, confirmText: '停止上传', cancelText: '继续上传' })) running?.abort()
  }

  return { isBusy, isUploading, progress, hasVideo, submit, cancel }
}
