import { eq, ne } from 'drizzle-orm'
import type { CreativeField } from '@contract/creator/application'
import { accountOf, updateAccount } from '../../kernel/accounts'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { defineReview } from '../../kernel/jobs'
import { sendSystemMessage } from '../notices/systemMessages'
import { specialties } from '../profile/dictionaries'
import { creatorOf } from './creators'
import { ACCEPTED, applicationForms, creatorApplications, REFUSED, UNDER_REVIEW, type ApplicationForm } from './tables'
import { countForCreatorTask } from './tasks'

const TEACHER_IDENTITY = '1001'
/** A school's staff keep their identity, on which their rights depend. */
const ORDINARY_IDENTITIES = ['101', '99']

export const applicationOf = (userCode: string) =>
  db.select().from(applicationForms).where(eq(applicationForms.userCode, userCode)).get()

/** By the id of a specialty's branch. */
export function creativeFieldOf(branchId: number): CreativeField | undefined {
  for (const { branches, ...category } of specialties) {
    const subcategory = branches.find(({ id }) => id === branchId)
    if (subcategory) return { category, subcategory }
  }
}

function setState(userCode: string, state: number) {
  db.update(applicationForms).set({ state }).where(eq(applicationForms.userCode, userCode)).run()
  db.insert(creatorApplications)
    .values({ userCode, state })
    .onConflictDoUpdate({
      target: creatorApplications.userCode,
      set: { state },
      setWhere: ne(creatorApplications.state, ACCEPTED),
    })
    .run()
}

const submitForReview = defineReview('teacher', {
  approve(userCode) {
    const { submitted } = applicationOf(userCode)!
    setState(userCode, ACCEPTED)
    db.update(applicationForms).set({ approved: submitted }).where(eq(applicationForms.userCode, userCode)).run()
    db.update(creatorApplications)
      .set({
        acceptedAt: creatorOf(userCode)?.acceptedAt ?? now(),
        specialID: Number(submitted.ProfessionalType),
        title: submitted.professionOneName,
        introduction: `擅长${submitted.creativeContent.map(({ subcategory }) => subcategory.value).join('、')}。`,
      })
      .where(eq(creatorApplications.userCode, userCode))
      .run()
    if (ORDINARY_IDENTITIES.includes(accountOf(userCode)!.identity))
      updateAccount(userCode, { identity: TEACHER_IDENTITY })
    countForCreatorTask(userCode, 'certification')
    sendSystemMessage(userCode, 'teacherApproved')
  },
  refuse(userCode, reason) {
    setState(userCode, REFUSED)
    sendSystemMessage(userCode, 'teacherRefused', { messageContent: reason })
  },
})

export function submitApplication(userCode: string, submitted: ApplicationForm) {
  db.insert(applicationForms)
    .values({ userCode, submitted, state: UNDER_REVIEW })
    .onConflictDoUpdate({ target: applicationForms.userCode, set: { submitted } })
    .run()
  setState(userCode, UNDER_REVIEW)
  sendSystemMessage(userCode, 'teacherApplied')
  submitForReview(userCode)
}
