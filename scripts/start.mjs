import { installPackages, must } from './setup.mjs'

const development = process.argv.includes('--dev')

installPackages()
if (!development) must('npx', ['vite', 'build', '--logLevel', 'warn'])
must('node', ['--import', 'tsx', 'server/main.ts', ...(development ? ['--dev'] : [])])
