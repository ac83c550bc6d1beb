/*
 * Holds the table definitions of the kernel and the features against two other accounts of them:
 * the newest migration snapshot beside them and the columns of the opened database. A table
 * changed without a new migration fails the first comparison.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { is } from 'drizzle-orm'
import { getTableConfig, SQLiteTable } from 'drizzle-orm/sqlite-core'
import { expect, test } from 'vitest'
import { sqlite } from './database'
import { featuresWith } from './features'

// Its ES build fails on a `require` of its own.
const kit: typeof import('drizzle-kit/api') = createRequire(import.meta.url)('drizzle-kit/api')

const owners = [{ name: 'kernel', path: join(import.meta.dirname, 'tables.ts') }, ...featuresWith('tables.ts')]

test.each(owners)('the migrations of $name match its tables.ts', async ({ name, path }) => {
  const exported: Record<string, unknown> = await import(pathToFileURL(path).href)
  const meta = join(dirname(path), 'migrations/meta')
  // Names sort as text, so the last is the newest while their leading numbers have equal width.
  const latest = readdirSync(meta)
    .filter((file) => file.endsWith('_snapshot.json'))
    .sort()
    .at(-1)!

  // The round trip through JSON gives the generated tables the form that a snapshot has after
  // being read from disk.
  const { tables } = JSON.parse(JSON.stringify(await kit.generateSQLiteDrizzleJson(exported)))
  expect(JSON.parse(readFileSync(join(meta, latest), 'utf8')).tables, `npm run migration ${name}`).toEqual(tables)

  // Unlike `table_info`, `table_xinfo` lists generated columns too.
  const columnsOf = sqlite.prepare<[string], string>('select name from pragma_table_xinfo(?)').pluck()
  for (const table of Object.values(exported).filter((value) => is(value, SQLiteTable))) {
    const { name: tableName, columns } = getTableConfig(table)
    // Sorted on both sides, because a column added by a migration stands last in the database
    // wherever tables.ts has it.
    expect(columnsOf.all(tableName).sort()).toEqual(columns.map((column) => column.name).sort())
  }
})
