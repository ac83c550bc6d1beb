import { existsSync, readdirSync } from 'node:fs'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'

const root = join(import.meta.dirname, '../features')

/** Accounts come first, since every other feature refers to them. */
const names = ['account', ...readdirSync(root).filter((name) => name !== 'account')]

/** The features that have a file or folder of this name, with its path. */
export const featuresWith = (entry: string) =>
  names.map((name) => ({ name, path: join(root, name, entry) })).filter(({ path }) => existsSync(path))

/** The default exports of the features' files of this name. */
export const loadFeatures = <Export>(file: string) =>
  Promise.all(
    featuresWith(file).map(async ({ name, path }) => ({
      name,
      exported: (await import(pathToFileURL(path).href)).default as Export,
    })),
  )
