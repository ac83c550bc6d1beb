/*
 * Prepares the packages, the browser and the build, then runs the chosen benchmarks one after
 * another, each in a Node process of its own.
 */
import { readdirSync } from 'node:fs'
import { buildIfChanged, installBrowser, installPackages, root, run } from './setup.mjs'

/** Every file of scripts/bench is one subject; `npm run bench <name>…` runs only those named. */
const subjects = readdirSync(`${root}/scripts/bench`)
  .filter((file) => file.endsWith('.ts'))
  .map((file) => file.slice(0, -'.ts'.length))
const named = process.argv.slice(2)
/**
 * Checked before the setup, so a mistyped name ends the run before anything is installed or built.
 */
const unknown = named.filter((name) => !subjects.includes(name))
if (unknown.length) {
  console.error(`Unknown subject: ${unknown.join(', ')}. Choose from: ${subjects.join(', ')}`)
  process.exit(1)
}

installPackages()
installBrowser()
buildIfChanged()
const failed = []
for (const subject of named.length ? named : subjects) {
  console.log(`\n— ${subject}`)
  // A failure is only noted here: the remaining subjects still run, and the exit code is set at
  // the end.
  if (!run(process.execPath, ['--import', 'tsx', `scripts/bench/${subject}.ts`])) failed.push(subject)
}
if (failed.length) {
  console.error(`\nMissed a limit or failed: ${failed.join(', ')}`)
  process.exitCode = 1
}
