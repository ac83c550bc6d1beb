/*
 * Builds the ordered steps that create a course and its lesson, send the files, have them merged
 * and set the final state. Each call builds new steps from the current form, while finished,
 * createdId and paths live as long as the uploader, which is what lets a later call resume.
 * runSteps compares each step's input with the one that last succeeded and skips what is
 * unchanged. Replies pass through the expect functions, which turn a refusal or a missing reply
 * into an error.
 */
import type { VideoInfo } from '@/common/courses/pickedVideo'
import * as api from '@/interface/courseAuthoring'
import { createAttempt } from '@/utils/attempt'
import type { Reply } from '@/utils/request'
import { ReviewState } from '@contract/courses'
import type { UploadPaths } from '@contract/courses/authoring'
import type { CourseForm } from './courseForm'
import { runSteps, type FinishedSteps, type Step, type StepProgress } from './resumableSteps'

/**
 * Leaves the keys that name a file's path; assembleID is the lesson's id.
 */
type UploadKey = Exclude<keyof UploadPaths, 'assembleID'>

const MUSIC = 1
const SIGNED_OUT = '登录已失效，请重新登录'

const coverSteps = { label: '正在上传封面', failurePrefix: '封面上传失败: ', weight: 2 }
const videoSteps = { label: '正在上传视频', failurePrefix: '视频上传失败: ', weight: 2 }
const recordSteps = { label: '正在保存课程信息', weight: 2 }

/** A refusal fails with `failure`, or else with the server's own text. */
async function expectSuccess<Data>(sent: Reply<Data>, failure?: string) {
  const reply = await sent
  if (!reply) throw new Error(SIGNED_OUT)
  if (reply.code !== 200) throw new Error(failure ?? (reply.msg || reply.message))
  return reply.data
}

/**
 * For replies whose data later steps depend on: success with empty data fails as well.
 */
async function expectData<Data>(sent: Reply<Data>, failure: string) {
  const data = await expectSuccess(sent, failure)
  if (!data) throw new Error(failure)
  return data
}

async function expectChunkStored(sent: Reply<unknown>) {
  const reply = await sent
  if (!reply) throw new Error(SIGNED_OUT)
  // A reply that is not an object, such as unparsed text, has no code to judge.
  if (typeof reply !== 'object') throw new Error('上传响应解析失败')
  if (reply.code !== 200) throw new Error(reply.msg || reply.message || '上传失败')
}

/**
 * A new collection is saved under its own title and otherwise the course takes the video's. It
 * starts out as pending, and the last step turns it into a draft.
 */
const courseFieldsOf = (form: CourseForm) => ({
  bigcategoryID: MUSIC,
  specialID: form.category?.ID ?? 0,
  title: form.mode === 'create' ? form.collectionTitle : form.videoTitle,
  label: form.tags.join(),
  introduce: form.introduce,
  isSelf: Number(form.isOriginal),
  couseFrom: form.source,
  isAssemble: Number(form.mode === 'create'),
  isPublish: ReviewState.pending,
})

/**
 * Yields how to upload one course. After a failure the next call goes on with the same course and lesson, and repeats
 * only what is missing or was changed in the form.
 */
export function createCourseUpload() {
  const finished: FinishedSteps = new Map()
  // Sent along with every save, so a repeated course step edits the course already created instead
  // of adding another.
  let createdId: number | undefined
  const attempt = createAttempt()
  // Set by the 'paths' step. Later steps read it inside functions, because it does not exist yet
  // when the steps are built.
  let paths: UploadPaths

  function courseStep(form: CourseForm): Step {
    const fields = courseFieldsOf(form)
    const run = async () =>
      (createdId = await expectData(
        attempt.run(() => api.saveCourse({ ...fields, id: createdId }, attempt)),
        '添加合集信息失败',
      ))
    // The id stays out of the input: the step itself changes it from undefined to the new id, and
    // the next call would then repeat the step for no reason.
    return { ...recordSteps, name: 'course', input: () => fields, run }
  }

  function lessonSteps(form: CourseForm, courseId: () => number): Step[] {
    const collection = form.mode === 'select' ? form.collection : undefined
    // A lesson for a collection carries the collection's title and the number after its last
    // lesson: two existing lessons give 3, and a new course gives 1.
    const fields = () => ({
      id: paths.assembleID,
      couseID: courseId(),
      name: collection?.title ?? courseFieldsOf(form).title,
      assembleNumber: (collection?.assembleInfoList.length ?? 0) + 1,
      assembleName: form.videoTitle,
      label: form.tags.join(),
      introduce: form.introduce,
    })
    return [
      {
        ...recordSteps,
        name: 'paths',
        input: courseId,
        run: async () => (paths = await expectData(api.getUploadPaths(courseId()), '获取文件路径失败')),
      },
      {
        ...recordSteps,
        name: 'lesson',
        input: fields,
        run: () => expectSuccess(api.saveLesson(fields()), '更新课程信息失败'),
      },
    ]
  }

  /** A file's upload and its merge. */
  function fileSteps(key: UploadKey, localPath: string, chunkSize = 0) {
    // Upload and merge share this input, so another local file or another target path repeats
    // both.
    const input = () => [paths[key], localPath]
    const send: Step['run'] = (transfer) => {
      const fields = { filePath: paths[key], chunkSize, assembleID: paths.assembleID }
      return expectChunkStored(api.uploadCourseFile(localPath, fields, transfer))
    }
    async function merge() {
      // One request, awaited twice. If it rejects, the first await leaves the function before the
      // upload is forgotten, so only the merge is repeated.
      const sent = api.mergeCourseFile(paths[key])
      // The server has found something wrong with the file; a lost reply needs no second upload.
      if ((await sent)?.code !== 200) finished.delete(key)
      await expectSuccess(sent, '文件合并失败')
    }
    return [
      { name: key, input, run: send },
      { name: `${key} merge`, input, run: merge },
    ] as const
  }

  function stepsFor(form: CourseForm, { videoPath, duration, size }: VideoInfo): Step[] {
    const isNewCourse = form.mode !== 'select'
    // The id exists when this is called, because the course step precedes every step that reads
    // it; in mode 'select' the form must have a collection.
    const courseId = () => (isNewCourse ? createdId! : form.collection!.id)
    const covers = [
      ...fileSteps('filePathNameCouseInfoCover', form.cover),
      ...fileSteps('filePathNameCover', form.cover),
    ]
    const [upload, merge] = fileSteps('filePathName', videoPath, size)
    const length = () => ({ assembleInfoID: paths.assembleID, videoTime: Math.floor(duration || 0), videoSize: size })
    // For a new course the weights add up to 100, with 14 before the video, so its upload moves
    // the bar from 14 to 84 percent. A lesson for a collection totals 90, and the upload starts at
    // 4 / 90, shown as 4 percent, and ends at 82.
    return [
      ...(isNewCourse ? [courseStep(form)] : []),
      ...lessonSteps(form, courseId),
      ...(isNewCourse ? covers.map((step) => ({ ...coverSteps, ...step })) : []),
      { ...videoSteps, ...upload, weight: 70 },
      { ...videoSteps, ...merge, weight: 12, label: '正在处理视频' },
      {
        ...videoSteps,
        name: 'length',
        label: '正在处理视频',
        input: length,
        run: () => expectSuccess(api.saveVideoTime(length()), '更新视频元数据失败'),
      },
      {
        ...recordSteps,
        name: 'draft',
        input: () => paths.assembleID,
        // Without a failure text of its own, a refusal shows the server's message.
        run: () => expectSuccess(api.setReviewState(courseId(), ReviewState.draft)),
      },
    ]
  }

  return (form: CourseForm, video: VideoInfo, signal: AbortSignal, report: (progress: StepProgress) => void) =>
    runSteps(stepsFor(form, video), finished, signal, report)
}
