import { readFileSync } from 'node:fs'
import { parseEnv } from 'node:util'

const file = parseEnv(readFileSync(new URL('../../.env', import.meta.url), 'utf8'))

/** The settings that the app is built with; the environment wins over the file. */
export const setting = (name: string) => process.env[name] ?? file[name] ?? ''
