/*
 * Drives the real upload sequence against a faked server interface and checks which requests go
 * out. The fakes log each call by name and can refuse one, so a test can fail a chosen step and
 * then see where the next submission resumes. The form checks are tested at the end.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { CourseInfo } from '@contract/courses'
import { courseFormProblem, emptyCourseForm, type CourseForm } from './courseForm'
import { createCourseUpload } from './courseUpload'

/**
 * vi.mock factories run ahead of the imports, so what they use has to be created in vi.hoisted.
 */
const { calls, refused, fake } = vi.hoisted(() => {
  const calls: { name: string; fields: unknown }[] = []
  const refused = new Set<string>()
  const fake = (name: string, data?: unknown) => async (fields: unknown) => {
    // A first argument that is text joins the name, which tells 'upload cover' from 'upload video'
    // and 'merge C' from 'merge L'.
    const fullName = typeof fields === 'string' ? `${name} ${fields}` : name
    calls.push({ name: fullName, fields })
    // delete returns true only if the name was in the set, so a refusal strikes once and the
    // repeated request succeeds.
    return refused.delete(fullName) ? { code: 202, message: '不行' } : { code: 200, data }
  }
  return { calls, refused, fake }
})

vi.mock('@/interface/courseAuthoring', () => ({
  saveCourse: fake('course', 7),
  getUploadPaths: fake('paths', {
    assembleID: 8,
    filePathName: 'V',
    filePathNameCover: 'L',
    filePathNameCouseInfoCover: 'C',
  }),
  saveLesson: fake('lesson'),
  uploadCourseFile: fake('upload'),
  mergeCourseFile: fake('merge'),
  saveVideoTime: fake('length'),
  setReviewState: fake('draft'),
}))

const video = { videoPath: 'video', videoCover: '', duration: 125.6, size: 9, width: 16, height: 9 }
const filled: CourseForm = {
  ...emptyCourseForm('cover'),
  videoTitle: '音阶',
  category: { ID: 3, value: '钢琴' },
  introduce: '一二三四五六七八',
}

let upload: ReturnType<typeof createCourseUpload>
// A new uploader for each test, because it remembers its finished steps between calls.
beforeEach(() => void (upload = createCourseUpload()))

/** Yields the names of the requests. */
async function submit(form = filled) {
  // Emptied first, so the result lists the requests of this submission alone.
  calls.length = 0
  await upload(form, video, new AbortController().signal, () => {})
  return calls.map(({ name }) => name).join()
}
const sent = (name: string) => calls.find((call) => call.name === name)?.fields

// The last column is what the second submission sends. A refused merge repeats its upload too, so
// 'merge L' resumes at 'upload cover', while a refused 'length' leaves both the upload and the
// merge done.
it.each([
  ['lesson', '更新课程信息失败', 'lesson,upload cover,merge C,upload cover,merge L,upload video,merge V,length,draft'],
  ['merge L', '封面上传失败: 文件合并失败', 'upload cover,merge L,upload video,merge V,length,draft'],
  ['upload video', '视频上传失败: 不行', 'upload video,merge V,length,draft'],
  ['length', '视频上传失败: 更新视频元数据失败', 'length,draft'],
  ['draft', '不行', 'draft'],
])('reports a refused %s, and resumes there', async (step, message, rest) => {
  refused.add(step)
  await expect(submit()).rejects.toHaveProperty('message', message)
  expect(await submit()).toBe(rest)
})

it('sends what was changed after a failure to the same course', async () => {
  refused.add('draft')
  await expect(submit()).rejects.toThrow()
  // The title is part of the course and lesson inputs, so those two run again; paths and files are
  // unchanged and are skipped.
  expect(await submit({ ...filled, videoTitle: '琶音' })).toBe('course,lesson,draft')
  expect(sent('course')).toMatchObject({ id: 7, title: '琶音' })
})

it("adds a lesson under the next number and the collection's name", async () => {
  const collection = { id: 5, title: '入门', assembleInfoList: [{}, {}] } as CourseInfo
  // No course is created and no covers are sent, since the collection already exists.
  expect(await submit({ ...filled, mode: 'select', collection })).toBe('paths,lesson,upload video,merge V,length,draft')
  // The collection holds two lessons, so the new one is number 3.
  expect(sent('lesson')).toMatchObject({ couseID: 5, name: '入门', assembleNumber: 3 })
  // The duration of 125.6 seconds is cut to whole seconds.
  expect(sent('length')).toMatchObject({ videoTime: 125 })
})

// The row with an empty cover and introduction passes because mode 'select' asks for neither.
it.each<[Partial<CourseForm>, string | undefined]>([
  [{ videoTitle: ' ' }, '请填写课程标题'],
  [{ mode: 'create', cover: '' }, '请输入合集标题'],
  [{ mode: 'select' }, '请选择合集'],
  [{ mode: 'select', collection: {} as CourseInfo, cover: '', introduce: '' }, undefined],
  [{ introduce: ' 一二三四五六七 ' }, '请输入简介，不少于8个字'],
  [{ isOriginal: false }, '请输入转载来源'],
])('checks the form %j', (fields, problem) => expect(courseFormProblem({ ...filled, ...fields })).toBe(problem))
