import { existsSync, readFileSync } from 'node:fs'
import { resolve } from 'node:path'
import { parseEnv } from 'node:util'

const path = new URL('../../.env', import.meta.url)
const file = existsSync(path) ? parseEnv(readFileSync(path, 'utf8')) : {}

/** The settings that the app is built with; the environment wins over the file. */
export const setting = (name: string) => process.env[name] ?? file[name] ?? ''

export const hasTestControls = process.env.TEST_CONTROLS === '1'

/** Where the database and the uploads live. Tests have none unless they name one. */
export const dataDirectory = process.env.DATA_DIR
  ? resolve(process.env.DATA_DIR)
  : hasTestControls
    ? undefined
    : resolve(import.meta.dirname, '../../data')
