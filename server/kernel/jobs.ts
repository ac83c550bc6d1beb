import { setImmediate } from 'node:timers/promises'
import { and, eq, lte } from 'drizzle-orm'
import { MINUTE, now, SECOND } from './clock'
import { db, transaction } from './database'
import { logFailure } from './failures'
import { onReset } from './reset'
import { jobs } from './tables'

const TICK = 250
const REVIEW_TIME = 3 * SECOND

const runners = new Map<string, (subject: string) => void>()

function scheduleJob(kind: string, subject: string | number, dueAt: number) {
  db.insert(jobs)
    .values({ kind, subject: String(subject), dueAt })
    .onConflictDoUpdate({ target: [jobs.kind, jobs.subject], set: { dueAt } })
    .run()
}

/** Work that is due later, also after a restart. Yields how to schedule it; a subject has one job of a kind. */
export function defineJob(kind: string, run: (subject: string) => void) {
  runners.set(kind, run)
  return (subject: string | number, dueAt: number) => scheduleJob(kind, subject, dueAt)
}

/** Requests are served between two jobs, however many are due. */
export async function runDueJobs() {
  for (const { kind, subject } of db.select().from(jobs).where(lte(jobs.dueAt, now())).orderBy(jobs.dueAt).all()) {
    try {
      transaction(() => {
        // An earlier job of this round may have postponed it.
        const isStillDue = and(eq(jobs.kind, kind), eq(jobs.subject, subject), lte(jobs.dueAt, now()))
        if (db.delete(jobs).where(isStillDue).run().changes) runners.get(kind)?.(subject)
      })
    } catch (error) {
      logFailure(`任务 ${kind} ${subject} 失败`, error)
      scheduleJob(kind, subject, now() + MINUTE)
    }
    await setImmediate()
  }
}

/** Yields how to stop. */
export function startJobs() {
  let timer: NodeJS.Timeout
  const schedule = () => (timer = setTimeout(run, TICK).unref())
  const run = () =>
    runDueJobs()
      .catch((error) => logFailure('任务无法运行', error))
      .finally(schedule)
  schedule()
  return () => clearTimeout(timer)
}

export interface ReviewPolicy {
  outcome: 'approve' | 'hold' | 'refuse'
  reason: string
}

const EVERY_KIND = ''
const policies = new Map<string, ReviewPolicy>()
onReset(() => policies.clear())

export function setReviewPolicy(kind: string | undefined, policy: ReviewPolicy) {
  if (!kind) policies.clear()
  policies.set(kind ?? EVERY_KIND, policy)
}

interface Decisions {
  approve: (subject: string) => void
  refuse: (subject: string, reason: string) => void
}

/** What an operator would decide: approved after a few seconds, unless a test says otherwise. Yields how to submit. */
export function defineReview(kind: string, { approve, refuse }: Decisions) {
  const schedule = defineJob(`review:${kind}`, (subject) => {
    const policy = policies.get(kind) ?? policies.get(EVERY_KIND)
    if (policy?.outcome === 'hold') schedule(subject, now())
    else if (policy?.outcome === 'refuse') refuse(subject, policy.reason)
    else approve(subject)
  })
  return (subject: string | number) => schedule(subject, now() + REVIEW_TIME)
}
