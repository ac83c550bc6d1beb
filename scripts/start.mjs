import { readFileSync } from 'node:fs'
import { buildIfChanged, installPackages } from './setup.mjs'

/** npm may put a shell between itself and this process, which outlives a killed npm. Only Linux tells its parent. */
function parentOfShell() {
  try {
    return /^\d+ \((?:ba|da|a|z)?sh\) \S (\d+)/.exec(readFileSync(`/proc/${process.ppid}/stat`, 'utf8'))?.[1]
  } catch {
    return undefined
  }
}

/** A killed npm passes no signal on: its end shows as a change of parents. */
function stopWithNpm() {
  const parents = () => `${process.ppid} ${parentOfShell()}`
  const atStart = parents()
  setInterval(() => parents() !== atStart && process.kill(process.pid, 'SIGTERM'), 200).unref()
}

if (process.env.npm_lifecycle_event) stopWithNpm()
installPackages()
if (!process.argv.includes('--dev')) buildIfChanged()

/** The server runs in this process, so that killing the script also stops the server. */
const { register } = await import('tsx/esm/api')
register()
await import('../server/main.ts')
