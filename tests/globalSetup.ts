import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { copyCurrentBuild } from '../scripts/setup.mjs'

/** The back ends of this run serve a copy of the current build, which no other run can replace. */
export default function serveCurrentBuild() {
  if (process.env.APP_FILES) return
  const copy = mkdtempSync(join(tmpdir(), 'tolvar-app-'))
  copyCurrentBuild(copy)
  process.env.APP_FILES = copy
  return () => {
    delete process.env.APP_FILES
    rmSync(copy, { recursive: true })
  }
}
