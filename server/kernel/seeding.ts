import { withStoppedClock } from './clock'
import { db, sqlite, transaction } from './database'
import { loadFeatures } from './features'
import { seededFeatures } from './tables'

type Seed = () => void

/** Seeds each feature once; later starts leave what users did alone. Seeds may refer to each other's rows. */
export async function seedDatabase() {
  const seeds = await loadFeatures<Seed>('seed.ts')
  transaction(() => {
    sqlite.pragma('defer_foreign_keys = ON')
    withStoppedClock(() => {
      for (const { name, exported: seed } of seeds) {
        if (db.insert(seededFeatures).values({ name }).onConflictDoNothing().run().changes) seed()
      }
    })
  })
}

export const tableNames = () =>
  sqlite
    .prepare<[], string>("select name from main.sqlite_schema where type = 'table' and name not glob '__migrations_*'")
    .pluck()
    .all()

function withoutForeignKeys(statementFor: (table: string) => string) {
  sqlite.pragma('foreign_keys = OFF')
  try {
    transaction(() => sqlite.exec(tableNames().map(statementFor).join(';')))
  } finally {
    sqlite.pragma('foreign_keys = ON')
  }
}

let hasSnapshot = false

/** Copies the freshly seeded tables aside: restoring them is much faster than seeding again. */
export function takeSnapshot() {
  sqlite.exec("attach ':memory:' as snapshot")
  withoutForeignKeys((table) => `create table snapshot."copy_${table}" as select * from main."${table}"`)
  hasSnapshot = true
}

export async function resetDatabase() {
  withoutForeignKeys((table) => `delete from main."${table}"`)
  if (hasSnapshot) {
    withoutForeignKeys((table) => `insert or replace into main."${table}" select * from snapshot."copy_${table}"`)
  } else {
    await seedDatabase()
    takeSnapshot()
  }
}
