import { sqlite } from './database'
import { tableNames } from './seeding'

interface Column {
  name: string
  type: string
  isUnique: number
  /** The row's own key, in one column. */
  isId: number
  /** The table that it refers to. */
  target: string | null
}

const columnsOf = sqlite.prepare<{ table: string }, Column>(`
  with uniqueColumns as (
    select column.name from pragma_index_list(@table) as list, pragma_index_info(list.name) as column where list."unique"
  )
  select name, type, pk or name in uniqueColumns as isUnique,
    pk and (select count(*) = 1 from pragma_table_info(@table) where pk) as isId,
    (select "table" from pragma_foreign_key_list(@table) where "from" = column.name) as target
  from pragma_table_info(@table) as column`)

/** Copies differ in what must be unique: in the rows that they belong to, or else in keys of their own. */
function copiedValues(columns: Column[]) {
  const keys = columns.filter(({ isUnique, target }) => isUnique && target !== 'accounts')
  const hasParents = keys.some(({ target }) => target)
  const changed = keys.filter(({ isId, target }) => isId || target || !hasParents)
  return columns.map((column) => {
    if (!changed.includes(column)) return `"${column.name}"`
    return /int/i.test(column.type) ? `"${column.name}" + 1000000 * copy` : `"${column.name}" || '~' || copy`
  })
}

/** Stores all that the users have made `times` over, as theirs. */
export function multiplyRows(times: number, isMultiplied: (table: string) => boolean) {
  sqlite.pragma('foreign_keys = OFF')
  for (const table of tableNames().filter(isMultiplied)) {
    const columns = columnsOf.all({ table })
    sqlite.exec(`
      with recursive copies(copy) as (select 1 union all select copy + 1 from copies where copy < ${times})
      insert or ignore into "${table}" (${columns.map(({ name }) => `"${name}"`)})
      select ${copiedValues(columns)} from (select * from "${table}" limit 200), copies`)
  }
  sqlite.pragma('foreign_keys = ON')
}
