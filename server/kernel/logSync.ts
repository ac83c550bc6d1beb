import { fdatasync, openSync } from 'node:fs'
import type { Database } from 'better-sqlite3'

/**
 * SQLite leaves it to the system when a commit reaches the disk, and a power cut would lose the last ones. This syncs
 * its log: once for all who wait, so that many small writes cost one sync.
 */
export function createLogSync(sqlite: Database) {
  const changeCount = sqlite.prepare<[], number>('select total_changes()').pluck()
  let logFile: number | undefined
  let storedRows = 0
  let running = Promise.resolve()
  let next: Promise<void> | undefined

  /** Grows with every row that is written. */
  const writtenRows = () => changeCount.get()!

  const isStored = () => sqlite.memory || storedRows === writtenRows()

  async function sync() {
    const rows = writtenRows()
    logFile ??= openSync(`${sqlite.name}-wal`, 'r+')
    await new Promise<void>((resolve, reject) => fdatasync(logFile!, (error) => (error ? reject(error) : resolve())))
    storedRows = rows
  }

  /** Resolves once everything committed so far would survive a power cut. */
  async function stored() {
    if (isStored()) return
    // A sync that is under way may have begun before the latest commit.
    next ??= running
      .catch(() => undefined)
      .then(() => {
        next = undefined
        return (running = sync())
      })
    await next
  }

  return { writtenRows, isStored, stored }
}
