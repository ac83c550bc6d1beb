/*
 * Defines the form for submitting a course, its empty state, and the checks on the form and on new
 * tags. Both checks return a message for the user, or undefined when nothing is wrong.
 */
import type { CourseInfo } from '@contract/courses'

export const MAX_TAGS = 10
const MIN_INTRODUCTION = 8

export interface CourseForm {
  /** A single video, a new collection, or a lesson for `collection`. */
  mode: 'single' | 'create' | 'select'
  /**
   * Required in mode 'select' and ignored in the others.
   */
  collection?: CourseInfo
  collectionTitle: string
  videoTitle: string
  /** A local picture. */
  cover: string
  category?: { ID: number; value: string }
  tags: string[]
  introduce: string
  isOriginal: boolean
  source: string
}

export const emptyCourseForm = (cover = ''): CourseForm => ({
  mode: 'single',
  collectionTitle: '',
  videoTitle: '',
  cover,
  tags: [],
  introduce: '',
  isOriginal: true,
  source: '',
})

/** The first thing that is missing. */
export function courseFormProblem(form: CourseForm) {
  if (!form.videoTitle.trim()) return '请填写课程标题'
  // A lesson for an existing collection needs only a title and the collection, so the checks on
  // cover, category, introduction and source are skipped.
  if (form.mode === 'select') return form.collection ? undefined : '请选择合集'
  if (form.mode === 'create' && !form.collectionTitle.trim()) return '请输入合集标题'
  if (!form.cover) return '请上传封面'
  if (!form.category) return '请选择分类'
  // Spaces at the ends do not count: seven characters between two spaces are still too few.
  if (form.introduce.trim().length < MIN_INTRODUCTION) return `请输入简介，不少于${MIN_INTRODUCTION}个字`
  if (!form.isOriginal && !form.source.trim()) return '请输入转载来源'
}

export function tagProblem(tags: string[], tag: string) {
  if (tags.length >= MAX_TAGS) return `最多添加${MAX_TAGS}个标签`
  // Compares exactly, so a tag that differs by a space or by case counts as new.
  if (tags.includes(tag)) return '该标签已存在'
}
