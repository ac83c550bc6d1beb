import { runOrExit } from './setup.mjs'

/** `npm run migration <feature>` writes the migration that a change of the feature's tables.ts needs. */
const [feature, name = 'tables'] = process.argv.slice(2)
const folder = feature === 'kernel' ? 'server/kernel' : `server/features/${feature}`

runOrExit('npx', [
  'drizzle-kit',
  'generate',
  '--dialect=sqlite',
  `--schema=${folder}/tables.ts`,
  `--out=${folder}/migrations`,
  `--name=${name}`,
])
