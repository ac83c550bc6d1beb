/*
 * Takes a teacher's application from submission through review to acceptance or refusal.
 * Submitting stores the form, marks it as under review and hands the user to the review job, whose
 * approve or refuse callback later settles it. The form and its own state live in
 * applicationForms, while creatorApplications holds the standing that creatorOf checks. Once that
 * standing is ACCEPTED, setState no longer changes it, so a teacher keeps the role while new
 * details are reviewed or refused.
 */
import { eq, ne } from 'drizzle-orm'
import type { CreativeField } from '@contract/creator/application'
import { Identity } from '@contract/identities'
import { accountOf, updateAccount } from '../../kernel/accounts'
import { now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { defineReview } from '../../kernel/jobs'
import { deleteUpload } from '../../kernel/uploads'
import { sendSystemMessage } from '../notices/systemMessages'
import { specialties } from '../profile/dictionaries'
import { creatorOf } from './creators'
import { ACCEPTED, applicationForms, creatorApplications, REFUSED, UNDER_REVIEW, type ApplicationForm } from './tables'
import { countForCreatorTask } from './tasks'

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

function picturesOf(userCode: string) {
  // Both are undefined without a row, and approved is empty before the first acceptance; the check
  // below drops either.
  const { submitted, approved } = applicationOf(userCode) ?? {}
  return [submitted, approved].flatMap((form) =>
    form ? [form.idCardImg.portrait, form.idCardImg.national, ...form.auxiliaryPicture] : [],
  )
}

/** The pictures of a form that is thereby replaced are deleted. */
function saveForms(userCode: string, forms: { submitted: ApplicationForm; approved?: ApplicationForm }) {
  // The addresses must be read before the upsert overwrites them. If picture A is approved and B
  // is newly submitted, A stays because approved still names it; once B is approved, neither form
  // names A and it is deleted.
  const former = picturesOf(userCode)
  // On conflict only the forms passed in are set, so a submission leaves approved alone, and the
  // state is left to setState.
  db.insert(applicationForms)
    .values({ userCode, ...forms, state: UNDER_REVIEW })
    .onConflictDoUpdate({ target: applicationForms.userCode, set: forms })
    .run()
  const kept = picturesOf(userCode)
  former.filter((address) => !kept.includes(address)).forEach(deleteUpload)
}

export function removeApplication(userCode: string) {
  // Must come before the delete, since the addresses are stored in the row.
  picturesOf(userCode).forEach(deleteUpload)
  db.delete(applicationForms).where(eq(applicationForms.userCode, userCode)).run()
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
    const submitted = applicationOf(userCode)?.submitted
    if (!submitted) return
    setState(userCode, ACCEPTED)
    saveForms(userCode, { submitted, approved: submitted })
    // Relies on setState having created the row and made it visible to creatorOf. A teacher
    // approved again keeps the first acceptedAt; a new one has none yet and gets the present time.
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
      updateAccount(userCode, { identity: Identity.teacher })
    // Counts for creators only, so the acceptance has to be stored by now.
    countForCreatorTask(userCode, 'certification')
    sendSystemMessage(userCode, 'teacherApproved')
  },
  refuse(userCode, reason) {
    setState(userCode, REFUSED)
    sendSystemMessage(userCode, 'teacherRefused', { messageContent: reason })
  },
})

export function submitApplication(userCode: string, submitted: ApplicationForm) {
  saveForms(userCode, { submitted })
  setState(userCode, UNDER_REVIEW)
  sendSystemMessage(userCode, 'teacherApplied')
  submitForReview(userCode)
}
