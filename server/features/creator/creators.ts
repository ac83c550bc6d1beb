/*
 * Decides who counts as a creator: a user whose row in creatorApplications is ACCEPTED, whatever
 * the state of a newer form in applicationForms.
 */
import { and, eq } from 'drizzle-orm'
import { db } from '../../kernel/database'
import { ACCEPTED, creatorApplications } from './tables'

const isAccepted = eq(creatorApplications.state, ACCEPTED)

/** Undefined unless the user's application has been accepted. */
export const creatorOf = (userCode: string) =>
  db
    .select()
    .from(creatorApplications)
    .where(and(eq(creatorApplications.userCode, userCode), isAccepted))
    .get()

export const allCreators = () => db.select().from(creatorApplications).where(isAccepted).all()
