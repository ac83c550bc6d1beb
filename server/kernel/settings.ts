import { existsSync, readFileSync } from 'node:fs'
import { parseEnv } from 'node:util'

const path = new URL('../../.env', import.meta.url)
const file = existsSync(path) ? parseEnv(readFileSync(path, 'utf8')) : {}

/** The settings that the app is built with; the environment wins over the file. */
export const setting = (name: string) => process.env[name] ?? file[name] ?? ''
