import { installBrowser, installPackages, runOrExit } from './setup.mjs'

const steps = [
  ['format', 'prettier', '--check', '--log-level', 'warn', '.'],
  ['lint', 'eslint', '.', '--max-warnings', '0'],
  ['types', 'vue-tsc', '--noEmit'],
  ['unused files, exports and packages', 'knip'],
  ['unit tests', 'vitest', 'run'],
  ['production build', 'vite', 'build', '--logLevel', 'warn'],
  ['end-to-end tests', 'playwright', 'test'],
]

installPackages()
installBrowser()
for (const [name, ...command] of steps) {
  console.log(`\n— ${name}`)
  runOrExit('npx', command)
}
