/*
 * Builds the requests for course lists, banners, recommended teachers and the two steps of a
 * course order. The published list reuses the general course query with page 1 and `isPublish` 2,
 * and yields only its `list`, or undefined when no record comes back. An order is created from a
 * course id, then confirmed by an order id.
 */
import type { Attempt } from '@/utils/attempt'
import { $cheeseApi, $post, $submitForm, dataOf, listOf, recordOf, sendRequest } from '@/utils/request'
import type { FieldsOf } from '@contract/api'

type CourseFilter = FieldsOf<'POST /ListCouseInfo'>

export const listCourses = (filter: CourseFilter) =>
  recordOf($cheeseApi({ url: '/ListCouseInfo', data: filter }), 'list')

/** `sortType` 0 is by plays, 1 newest first. */
export const getPublishedCourses = async (sortType: 0 | 1, size: number) =>
  (await listCourses({ page: 1, size, sortType, isPublish: 2 }))?.list

/** `TypeID` 1 is the home view, 2 the course view. */
export const getBanners = (TypeID: 1 | 2) => listOf($submitForm('/ListBannerToShow', { TypeID }), 'cover')

export const getRecommendedTeachers = (page: number, size: number, CertifiedType?: string) =>
  recordOf($post('/api/CertifiedController/GetRecommendedTeachers', { page, size, CertifiedType }), 'list')

/** Null when there is nothing to pay. */
export const createCourseOrder = (couseID: number, attempt: Attempt) =>
  dataOf(sendRequest({ url: '/api/CouseOrder/create', data: { couseID }, attempt, isQuiet: true }))

/**
 * Takes the order's id, not the course's, and carries no attempt.
 */
export const confirmCourseOrder = (orderId: string) =>
  dataOf(sendRequest({ url: '/api/CouseOrder/confirm', data: { orderId }, isQuiet: true }))
