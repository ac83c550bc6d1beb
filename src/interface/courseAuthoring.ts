/*
 * Requests a teacher's course editor needs: listing, saving and deleting courses and lessons,
 * storing their files, and setting order, prices and review state. A file takes two steps, an
 * upload as chunk 0 of 1 and then a merge under the same server path. Several endpoints take their
 * values in the query with a form content type, which `asForm` supplies.
 */
import type { Attempt } from '@/utils/attempt'
import { recordOf, sendRequest } from '@/utils/request'
import { currentUser } from '@/utils/session'
import { $requestUpload, type TransferOptions } from '@/utils/transfers'
import type { FieldsOf } from '@contract/api'
import { MERGE_TIMEOUT } from './recording'

/** All requests here are quiet: their callers say what failed. */
const asForm = { header: { 'Content-Type': 'application/x-www-form-urlencoded' }, isQuiet: true }

export function listOwnCourses(filter: FieldsOf<'POST /ListCouseInfo'>) {
  // The user code comes after the filter, so it replaces one given there and the list stays
  // limited to the current user.
  const data = { ...filter, userCode: currentUser()?.userCode }
  return recordOf(sendRequest({ url: '/ListCouseInfo', data, isQuiet: true }), 'list')
}

export async function getOwnCourse(id: number) {
  const found = await listOwnCourses({ id })
  // An empty list means that the course does not exist and throws; an undefined reply is returned
  // as undefined, so callers must tell the two apart.
  if (found && !found.list.length) throw new Error('课程不存在或已被删除')
  return found?.list[0]
}

export const saveCourse = (data: FieldsOf<'POST /AddCouseInfoVode'>, attempt: Attempt) =>
  sendRequest({ url: '/AddCouseInfoVode', data, attempt, isQuiet: true })

export const getUploadPaths = (courseID: number) =>
  sendRequest({ url: '/getFilePath', query: { courseID, assembleInfoID: 0 }, isQuiet: true })

export const saveLesson = (data: FieldsOf<'POST /UpadateAssembleInfo'>) =>
  sendRequest({ url: '/UpadateAssembleInfo', data, isQuiet: true })

/** Sends a file as its only chunk. */
export const uploadCourseFile = (
  localPath: string,
  fields: { filePath: string; chunkSize: number; assembleID: number },
  transfer: TransferOptions,
) =>
  $requestUpload({
    ...transfer,
    url: '/PostSharDingTempFileHttp',
    filePath: localPath,
    formData: { chunkIndex: 0, totalChunks: 1, ...fields },
  })

/**
 * Call it after `uploadCourseFile` with the same `filePath`; the chunk count of 1 has to match the
 * one sent there.
 */
export const mergeCourseFile = (filePath: string) =>
  sendRequest({ url: '/MergeChunks', query: { filePath, totalChunks: 1 }, timeout: MERGE_TIMEOUT, ...asForm })

export const saveVideoTime = (query: FieldsOf<'POST /updateVideoTime'>) =>
  sendRequest({ url: '/updateVideoTime', query, ...asForm })

export const setReviewState = (courseID: number, isPublish: number) =>
  sendRequest({ url: '/publishCourse', query: { courseID, isPublish }, ...asForm })

/**
 * Courses and lessons share one endpoint: type 1 deletes the course, type 2 the lesson named by
 * `assembleID`. The parameter names double as query keys, so renaming `couseID` would change the
 * request.
 */
export const deleteCourse = (couseID: number) =>
  sendRequest({ url: '/deleteCouresOrAssemble', query: { type: 1, couseID }, ...asForm })

export const deleteLesson = (couseID: number, assembleID: number) =>
  sendRequest({ url: '/deleteCouresOrAssemble', query: { type: 2, couseID, assembleID }, ...asForm })

export function saveLessonOrder(lessons: { id: number }[]) {
  const ids = lessons.map(({ id }) => id)
  // Two parallel lists, matched by position and numbered from 1: lessons 7, 3, 9 send ids "7,3,9"
  // and assembleNumbers "1,2,3".
  const query = { ids: ids.join(), assembleNumbers: ids.map((_id, place) => place + 1).join() }
  return sendRequest({ url: '/UpadateAssembleInfoAssembleNumber', query, ...asForm })
}

export const savePrice = (data: FieldsOf<'POST /api/CousePrice/add'>) =>
  sendRequest({ url: '/api/CousePrice/add', data, isQuiet: true })

export const deletePrice = (id: number) =>
  sendRequest({ url: '/api/CousePrice/delete/:id', method: 'GET', params: { id }, isQuiet: true })
