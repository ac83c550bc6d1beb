import { installPackages, runOrExit } from './setup.mjs'

const development = process.argv.includes('--dev')

installPackages()
if (!development) runOrExit('npx', ['vite', 'build', '--logLevel', 'warn'])

/** The server runs in this process, so that killing the script also stops the server. */
const { register } = await import('tsx/esm/api')
register()
await import('../server/main.ts')
