import { integer, real, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import type { ApplicationDetails, CreativeField, Identity } from '@contract/creator/application'
import { userColumn } from '../../kernel/tables'

export const NOT_APPLIED = -100
export const REFUSED = -1
export const UNDER_REVIEW = 0
export const ACCEPTED = 1

export const creatorApplications = sqliteTable('creatorApplications', {
  userCode: userColumn().primaryKey(),
  state: integer().notNull(),
  /** The teaching field: a specialty's id. */
  specialID: integer().notNull().default(0),
  title: text().notNull().default(''),
  introduction: text().notNull().default(''),
  /** Out of 5, set by the operator. */
  rating: real().notNull().default(5),
})

export interface ApplicationForm extends Identity, ApplicationDetails {
  creativeContent: CreativeField[]
  auxiliaryPicture: string[]
}

/** What an applicant has filled in. A teacher who sends new details stays a teacher, whatever becomes of them. */
export const applicationForms = sqliteTable('applicationForms', {
  userCode: userColumn().primaryKey(),
  /** Of the latest form. */
  state: integer().notNull(),
  submitted: text({ mode: 'json' }).$type<ApplicationForm>().notNull(),
  /** The only one that others get to see anything of. */
  approved: text({ mode: 'json' }).$type<ApplicationForm>(),
})
