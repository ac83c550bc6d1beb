/*
 * Tests the project's ESLint configuration on a small source tree written to a temporary folder.
 * Each planted file comes with the rule that should refuse it, or with none if it should pass. The
 * whole folder is linted at once, and the first rule reported for each file is compared with the
 * expected one.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join, relative, resolve } from 'node:path'
import { ESLint } from 'eslint'
import { expect, it, onTestFinished } from 'vitest'

const component = (script: string) => `<script setup lang="ts">\n${script}\n</script>\n<template><p /></template>\n`

/**
 * Keys are paths from the project's root, since the layer rule judges a file by its path. Both
 * files of a cycle are expected to be reported.
 */
const planted: Record<string, [content: string, refusedBy?: string]> = {
  'src/store/counter.ts': ['export const count = 1'],
  'src/mixins/downward.ts': [`export { count } from '../store/counter'`],
  'src/utils/upward.ts': [`export { count } from '../store/counter'`, 'project/layers'],
  'src/utils/lazy.ts': [`export const load = () => import('../store/counter')`, 'project/layers'],
  'src/utils/ping.ts': [`import { pong } from './pong'\nexport const ping = () => pong`, 'import-x/no-cycle'],
  'src/utils/pong.ts': [`import { ping } from './ping'\nexport const pong = () => ping`, 'import-x/no-cycle'],
  'src/components/ui/One.vue': [component(`import Two from './Two.vue'\nconsole.log(Two)`), 'import-x/no-cycle'],
  'src/components/ui/Two.vue': [component(`import One from './One.vue'\nconsole.log(One)`), 'import-x/no-cycle'],
  'src/pages/first/parts/rule.ts': ['export const rule = 1'],
  'src/pages/first/own.ts': [`export { rule } from './parts/rule'`],
  'src/pages/second/foreign.ts': [`export { rule } from '../first/parts/rule'`, 'project/layers'],
  'server/reaching.ts': [`export { count } from '../src/store/counter'`, 'project/layers'],
}

it('rejects cycles, upward imports and imports from another page', async () => {
  const cwd = mkdtempSync(join(tmpdir(), 'tolvar-lint-'))
  onTestFinished(() => rmSync(cwd, { recursive: true }))
  for (const [path, [content]] of Object.entries(planted)) {
    mkdirSync(dirname(join(cwd, path)), { recursive: true })
    writeFileSync(join(cwd, path), content)
  }

  // The configuration is resolved against the folder the tests run in, while cwd makes the planted
  // paths count from the temporary folder.
  const results = await new ESLint({ cwd, overrideConfigFile: resolve('eslint.config.mjs') }).lintFiles('.')

  // A file without messages yields undefined, which matches an entry that names no rule.
  const violations = results.map(({ filePath, messages }) => [relative(cwd, filePath), messages[0]?.ruleId])
  const expected = Object.entries(planted).map(([path, [, rule]]) => [path, rule])
  expect(Object.fromEntries(violations)).toEqual(Object.fromEntries(expected))
})
