import { installPackages, must } from './setup.mjs'

const development = process.argv.includes('--dev')

installPackages()
if (!development) must('npx', ['vite', 'build', '--logLevel', 'warn'])

/** In this very process, so that whoever ends it ends the server. */
const { register } = await import('tsx/esm/api')
register()
await import('../server/main.ts')
