import { types } from 'node:util'
import { sql } from 'drizzle-orm'
import { startOfDay } from './clock'
import { db, writtenRows } from './database'
import { refuse, type Route } from './endpoint'
import { dailyUses } from './tables'

/** Presses of a button, and what the app sends by itself, such as the answers and study times of a long day. */
const STANDARD = { once: 2000, others: 20_000 }

const addUse = db
  .insert(dailyUses)
  .values({
    userCode: sql.placeholder('userCode'),
    endpoint: sql.placeholder('endpoint'),
    day: sql.placeholder('day'),
    uses: 1,
  })
  .onConflictDoUpdate({
    target: [dailyUses.userCode, dailyUses.endpoint],
    set: { day: sql`excluded.day`, uses: sql`iif(${dailyUses.day} = excluded.day, ${dailyUses.uses} + 1, 1)` },
  })
  .returning({ uses: dailyUses.uses })
  .prepare()

function countUse({ name, declared }: Route, userCode: string) {
  const { once, perDay = once ? STANDARD.once : STANDARD.others } = declared
  const { uses } = addUse.get({ userCode, endpoint: name, day: startOfDay() })
  if (uses > perDay) refuse('今天的操作次数已达上限，请明天再试')
}

/**
 * Calls the handler and counts what the account has it write, so that nobody fills everybody's lists. The count joins
 * the running transaction; an `async` handler has its own, so it is counted before.
 */
export function handleCounted(route: Route, call: Parameters<Route['handle']>[0]) {
  const { declared, handle } = route
  const userCode = call.user?.userCode
  if (types.isAsyncFunction(handle)) {
    if (userCode && (declared.once || declared.perDay)) countUse(route, userCode)
    return handle(call)
  }
  const rowsBefore = writtenRows()
  const result = handle(call)
  if (userCode && writtenRows() !== rowsBefore) countUse(route, userCode)
  return result
}
