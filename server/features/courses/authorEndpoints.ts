/*
 * Handles the requests with which a teacher creates, fills, orders, prices and removes courses.
 * The signed-in user's code goes into the lookups and the upload helpers, and `ownCourse` and
 * `ownLesson` refuse a course of somebody else. A lesson takes several requests: `/getFilePath`
 * begins it, `/UpadateAssembleInfo` names it, `/updateVideoTime` gives its length, and
 * `/publishCourse` with the draft state ends the upload. `refuse` does not return, so the lines
 * after it can count on the condition it guards.
 */
import { eq } from 'drizzle-orm'
import { ReviewState } from '@contract/courses'
import contract from '@contract/courses/authoring'
import { db, transaction } from '../../kernel/database'
import { implement, ok, refuse } from '../../kernel/endpoint'
import { lessonsOf, type Course } from './access'
import { isDeletedCourse, ownCourse, ownLesson, updateCourse, updateLesson } from './ownCourses'
import { courseOrders } from './purchases'
import { deleteCourse, deleteLesson } from './removal'
import { submitForReview } from './review'
import { coursePrices } from './tables'
import { beginLesson, completeLesson, finishUpload, measuredSeconds, nameLesson, saveCourse } from './uploading'

function deleteDraft(course: Course) {
  if (course.state !== ReviewState.draft) refuse('只有草稿可以删除，请先下架或取消审核', 202)
  deleteCourse(course)
}

/**
 * True when `some` is a reordering of `others`, provided that `others` has no duplicates: [1, 1]
 * against [1, 2] fails because 2 is absent, but with the arguments swapped it would pass. So the
 * client's list goes first.
 */
const haveSameMembers = (some: number[], others: number[]) =>
  some.length === others.length && others.every((member) => some.includes(member))

export default implement(contract, {
  'POST /AddCouseInfoVode': ({ fields, user }) => {
    const { id, title, introduce, specialID, label: tags } = fields
    const source = fields.isSelf ? '' : fields.couseFrom.trim() || refuse('请输入转载来源')
    const isCollection = fields.isAssemble === 1
    return ok(saveCourse(user.userCode, { title, introduce, specialID, isCollection, tags, source }, id))
  },

  'POST /getFilePath': ({ fields, user }) => ok(beginLesson(ownCourse(fields.courseID, user.userCode))),

  'POST /UpadateAssembleInfo': ({ fields, user }) => {
    nameLesson(fields.id, user.userCode, fields.assembleName)
    return ok()
  },

  'POST /updateVideoTime': async ({ fields: { assembleInfoID: id, videoTime }, user: { userCode } }) => {
    // Awaited before the transaction, whose callback is synchronous. The client's `videoTime`
    // counts only when measuring gives nothing.
    const seconds = (await measuredSeconds(id, userCode)) || videoTime
    transaction(() => completeLesson(id, userCode, seconds))
    return ok()
  },

  'POST /publishCourse': ({ fields, user }) => {
    const course = ownCourse(fields.courseID, user.userCode)
    const isDraft = fields.isPublish === ReviewState.draft
    // Must come before the lessons are counted: a lesson whose upload has not ended is not among
    // them, so a new course would be refused here.
    if (isDraft) finishUpload(course)
    if (!lessonsOf(course.id).length) refuse('视频尚未上传完成', 202)
    if (isDraft) updateCourse(course.id, { state: ReviewState.draft })
    else submitForReview(course)
    return ok()
  },

  'POST /deleteCouresOrAssemble': ({ fields, user }) => {
    const isCourse = fields.type === 1
    // Deleting a course twice succeeds both times. For a lesson of a deleted course, `ownCourse`
    // still refuses.
    if (isCourse && isDeletedCourse(fields.couseID, user.userCode)) return ok()
    const course = ownCourse(fields.couseID, user.userCode)
    if (isCourse) deleteDraft(course)
    else deleteLesson(course, fields.assembleID)
    return ok()
  },

  'POST /UpadateAssembleInfoAssembleNumber': ({ fields: { ids, assembleNumbers }, user }) => {
    // The first id finds the course and proves who owns it. The other ids are covered by the
    // comparison with that course's lessons below.
    const { courseId } = ownLesson(ids[0]!, user.userCode)
    // Read before the updates, so they all draw on the old positions. With positions 0, 2 and 5,
    // ids c, a, b and numbers 1, 2, 3, lesson c gets 0, a gets 2 and b gets 5.
    const present = lessonsOf(courseId)
    const presentIds = present.map(({ id }) => id)
    const numbers = present.map((_lesson, place) => place + 1)
    if (!haveSameMembers(ids, presentIds) || !haveSameMembers(assembleNumbers, numbers))
      refuse('合集内容已变化，请重新打开后再排序', 202)
    // Removed lessons keep their positions between the others.
    ids.forEach((id, place) => updateLesson(id, { position: present[assembleNumbers[place]! - 1]!.position }))
    return ok()
  },

  'POST /api/CousePrice/add': ({ fields, user }) => {
    // Both amounts are in cents by now: a posted 19.99 is 1999 here.
    const { couseID, totalPrice: totalCents, discountPrice: chargedCents, ...terms } = fields
    const { id: courseId } = ownCourse(couseID, user.userCode)
    if (chargedCents > totalCents) refuse('折扣价必须小于合集价格', 202)
    // The negated comparison also refuses text without a number, as NaN >= 1 is false. '20.7'
    // passes as 20, '0.5' fails as 0.
    if (terms.isTrialAllowed && !(parseInt(terms.trialValue) >= 1)) refuse('请输入试看值', 202)
    const price = { courseId, totalCents, chargedCents, ...terms }
    // A course has one price row. A second request for the same course overwrites its terms and
    // returns the id it already had.
    const { id } = db
      .insert(coursePrices)
      .values(price)
      .onConflictDoUpdate({ target: coursePrices.courseId, set: price })
      .returning()
      .get()
    return ok({ id })
  },

  'GET /api/CousePrice/delete/:id': ({ fields, user }) => {
    const hasId = eq(coursePrices.id, fields.id)
    const price = db.select().from(coursePrices).where(hasId).get()
    if (!price) return ok()
    // `ownCourse` runs first, as part of the argument, so another teacher is refused before the
    // sale ends or the row goes.
    courseOrders.endSale(String(ownCourse(price.courseId, user.userCode).id))
    db.delete(coursePrices).where(hasId).run()
    return ok()
  },
})
