import { installBrowser, installPackages, must } from './setup.mjs'

const steps = [
  ['lint', 'eslint', '.', '--max-warnings', '0'],
  ['types', 'vue-tsc', '--noEmit'],
  ['unit tests', 'vitest', 'run'],
  ['production build', 'vite', 'build', '--logLevel', 'warn'],
  ['browser journeys', 'playwright', 'test'],
]

installPackages()
installBrowser()
for (const [name, ...command] of steps) {
  console.log(`\n— ${name}`)
  must('npx', command)
}
