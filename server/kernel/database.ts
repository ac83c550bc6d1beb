import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import Database from 'better-sqlite3'
import { count, sql, type Column, type SQL } from 'drizzle-orm'
import { drizzle } from 'drizzle-orm/better-sqlite3'
import { migrate } from 'drizzle-orm/better-sqlite3/migrator'
import type { SQLiteTable } from 'drizzle-orm/sqlite-core'
import { logFailure } from './failures'
import { featuresWith } from './features'
import { createLogSync } from './logSync'
import { dataDirectory } from './settings'

if (dataDirectory) mkdirSync(dataDirectory, { recursive: true, mode: 0o700 })

export const sqlite = new Database(dataDirectory ? join(dataDirectory, 'tolvar.db') : ':memory:')
sqlite.pragma('journal_mode = WAL')
sqlite.pragma('synchronous = NORMAL')
const logSync = createLogSync(sqlite)
export const { writtenRows, stored } = logSync

export const db = drizzle(sqlite)

/** Each feature has its own migrations. Foreign keys are off meanwhile, or rebuilding a table would cascade. */
sqlite.pragma('foreign_keys = OFF')
const kernel = { name: 'kernel', path: join(import.meta.dirname, 'migrations') }
for (const { name, path } of [kernel, ...featuresWith('migrations')]) {
  migrate(db, { migrationsFolder: path, migrationsTable: `__migrations_${name}` })
}
sqlite.pragma('foreign_keys = ON')

const runInTransaction = sqlite.transaction((work: () => unknown) => work())

const effects: (() => void)[] = []
let waiting = 0
let earlier = Promise.resolve()

/** In the order of their commits, also when only some of these have to wait for the disk. */
function runWhenStored(done: (() => void)[]) {
  const run = () => done.forEach((effect) => effect())
  if (!waiting && logSync.isStored()) return run()
  waiting++
  earlier = earlier
    .then(stored)
    .then(run)
    .catch((error) => logFailure('写入磁盘后的操作失败', error))
    .finally(() => waiting--)
}

/** All of the writes or none: an error or a refusal rolls them back. The work must be synchronous. */
export function transaction<Result>(work: () => Result) {
  const earlierEffects = effects.length
  let result: Result
  try {
    result = runInTransaction(work) as Result
  } catch (error) {
    effects.length = earlierEffects
    throw error
  }
  if (!sqlite.inTransaction && effects.length) runWhenStored(effects.splice(0))
  return result
}

/** For the traces of reading, such as a session's last use: on a full disk, whoever only reads can go on. */
export function writeIfPossible(work: () => unknown) {
  try {
    transaction(work)
  } catch (error) {
    logFailure('没有保存使用记录', error)
  }
}

/** For what can't be rolled back, such as a message to a socket: it happens once the running transaction is on disk. */
export function afterCommit(effect: () => void) {
  if (sqlite.inTransaction) effects.push(effect)
  else runWhenStored([effect])
}

/** A request's fields, to spread into a row. Unlike with a plain spread, one without a column fails the type check. */
export const columnsOf = <Table extends SQLiteTable, Fields extends object>(
  _table: Table,
  fields: Fields & Record<Exclude<keyof Fields, keyof Table['$inferInsert']>, never>,
): Fields => fields

/** A search condition that ignores case. Unlike with LIKE, no character of the text has a special meaning. */
export const contains = (column: Column, text: string) => sql`instr(lower(${column}), lower(${text})) > 0`

export const countRows = (table: SQLiteTable, condition?: SQL) =>
  db.select({ total: count() }).from(table).where(condition).get()!.total
