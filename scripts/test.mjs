import { exec } from 'node:child_process'
import { installBrowser, installPackages, root, runOrExit } from './setup.mjs'

/** Each of these keeps about one core busy, so they run side by side. */
const checks = {
  format: 'npx prettier --check --log-level warn .',
  lint: 'npx eslint . --max-warnings 0',
  types: 'npx vue-tsc --noEmit',
  'unused files, exports and packages': 'npx knip',
  'production build': 'node scripts/build.mjs',
}

const suites = { 'unit tests': ['vitest', 'run'], 'end-to-end tests': ['playwright', 'test'] }

/** Prints a check's output in one piece at its end, and resolves to its success. */
const runCheck = ([name, command]) =>
  new Promise((resolve) =>
    exec(command, { cwd: root, maxBuffer: Infinity }, (error, output, errorOutput) => {
      console.log(`— ${name}: ${error ? 'FAILED' : 'ok'}\n${output}${errorOutput}`.trim())
      resolve(!error)
    }),
  )

installPackages()
installBrowser()
console.log(`Checking ${Object.keys(checks).join('; ')}…`)
if ((await Promise.all(Object.entries(checks).map(runCheck))).includes(false)) process.exit(1)
for (const [name, command] of Object.entries(suites)) {
  console.log(`\n— ${name}`)
  runOrExit('npx', command)
}
