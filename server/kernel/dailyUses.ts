import { types } from 'node:util'
import { and, eq, sql } from 'drizzle-orm'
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

const usesOn = db
  .select({ uses: dailyUses.uses })
  .from(dailyUses)
  .where(
    and(
      eq(dailyUses.userCode, sql.placeholder('userCode')),
      eq(dailyUses.endpoint, sql.placeholder('endpoint')),
      eq(dailyUses.day, sql.placeholder('day')),
    ),
  )
  .prepare()

function refuseAbove({ once, perDay = once ? STANDARD.once : STANDARD.others }: Route['declared'], uses: number) {
  if (uses > perDay) refuse('今天的操作次数已达上限，请明天再试')
}

/**
 * Calls the handler and counts what the account has it write, so that nobody fills everybody's lists. The count joins
 * the running transaction; an `async` handler has ended its own by then, so the bound is checked before.
 */
export function handleCounted({ name, declared, handle }: Route, call: Parameters<Route['handle']>[0]) {
  const userCode = call.user?.userCode
  const use = () => ({ userCode, endpoint: name, day: startOfDay() })

  async function handleAsync() {
    refuseAbove(declared, (usesOn.get(use())?.uses ?? 0) + 1)
    const result = await handle(call)
    addUse.run(use())
    return result
  }

  if (types.isAsyncFunction(handle)) {
    return userCode && (declared.once || declared.perDay) ? handleAsync() : handle(call)
  }
  const rowsBefore = writtenRows()
  const result = handle(call)
  if (userCode && writtenRows() !== rowsBefore) refuseAbove(declared, addUse.get(use()).uses)
  return result
}
