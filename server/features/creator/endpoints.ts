/*
 * Gathers the creator endpoints into one list, adds the one that reports a user's application
 * state, and registers a test control that sets this state directly.
 */
import { eq } from 'drizzle-orm'
import contract from '@contract/creator'
import { db } from '../../kernel/database'
import { implement, ok } from '../../kernel/endpoint'
import { defineTestSetter } from '../../kernel/testControls'
import applicationEndpoints from './applicationEndpoints'
import artScoreEndpoints from './artScoreEndpoints'
import statisticsEndpoints from './statisticsEndpoints'
import { creatorApplications, NOT_APPLIED } from './tables'

defineTestSetter('isUserCertified', (userCode, value) => {
  const state = Number(value)
  // Unlike a review, this overwrites even ACCEPTED, and it sets no acceptedAt. A creator made this
  // way therefore has an authenticationDayCount of 0.
  db.insert(creatorApplications)
    .values({ userCode, state })
    .onConflictDoUpdate({ target: creatorApplications.userCode, set: { state } })
    .run()
})

const stateEndpoints = implement(contract, {
  'POST /mangerTool/isUserCertified': ({ user }) =>
    ok(
      db.select().from(creatorApplications).where(eq(creatorApplications.userCode, user.userCode)).get()?.state ??
        NOT_APPLIED,
    ),
})

export default [...stateEndpoints, ...applicationEndpoints, ...artScoreEndpoints, ...statisticsEndpoints]
