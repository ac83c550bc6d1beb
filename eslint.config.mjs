import { readdirSync } from 'node:fs'
import stylistic from '@stylistic/eslint-plugin'
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript'
import { importX } from 'eslint-plugin-import-x'
import vue from 'eslint-plugin-vue'
import typescript from 'typescript-eslint'

/** The rooms of the house from the cellar up: a room imports from rooms below it only. */
const pageRooms = readdirSync('src', { withFileTypes: true })
  .filter((entry) => entry.isDirectory() && /^page/.test(entry.name))
  .map((entry) => entry.name)
const floors = [['shell'], ['utils', 'common', 'store', 'interface'], ['mixins'], ['components'], pageRooms]

const roomsAbove = (floor) => floors.slice(floor + 1).flat().map((room) => `@/${room}/**`)

const outsideShell = {
  files: ['src/**/*.{ts,vue}'],
  ignores: ['src/shell/**', 'src/hybrid/html/**', 'src/hybrid/bridge/page.ts', 'src/**/*.test.ts'],
  rules: {
    'no-restricted-globals': [
      'error',
      ...['window', 'document', 'navigator', 'localStorage', 'sessionStorage', 'location', 'history', 'indexedDB', 'alert', 'confirm', 'fetch', 'XMLHttpRequest', 'WebSocket'].map(
        (name) => ({ name, message: 'The shell is the only room that touches the browser.' }),
      ),
    ],
  },
}

export default typescript.config(
  { ignores: ['dist', 'node_modules', 'test-results', 'playwright-report', 'src/components.d.ts', '.cache'] },
  ...typescript.configs.recommended,
  ...vue.configs['flat/recommended'],
  stylistic.configs.customize({ semi: false, quotes: 'single', indent: 2, braceStyle: '1tbs', commaDangle: 'always-multiline', arrowParens: true }),
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: typescript.parser } } },
  {
    plugins: { 'import-x': importX },
    settings: { 'import-x/resolver-next': [createTypeScriptImportResolver()] },
    rules: {
      'import-x/no-cycle': 'error',
      'import-x/no-unresolved': ['error', { ignore: ['^virtual:', '\\?'] }],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      '@stylistic/max-len': ['error', { code: 120, ignoreUrls: true, ignoreStrings: true, ignoreTemplateLiterals: true, ignoreRegExpLiterals: true, ignorePattern: '(class|d)="|^\\s*<' }],
      '@stylistic/max-statements-per-line': 'off',
      '@stylistic/member-delimiter-style': ['error', { multiline: { delimiter: 'none' }, singleline: { delimiter: 'comma' } }],
      '@stylistic/operator-linebreak': ['error', 'before', { overrides: { '=': 'after' } }],
      '@stylistic/quote-props': ['error', 'as-needed'],
      '@stylistic/multiline-ternary': 'off',
      '@stylistic/indent': ['error', 2, { SwitchCase: 1 }],
      '@stylistic/indent-binary-ops': 'off',
      'no-console': 'off',
      'vue/multi-word-component-names': 'off',
      'vue/no-v-html': 'error',
      'vue/max-attributes-per-line': 'off',
      'vue/singleline-html-element-content-newline': 'off',
      'vue/html-self-closing': ['error', { html: { void: 'always', normal: 'always', component: 'always' }, svg: 'always' }],
      'vue/attributes-order': 'off',
      'vue/require-default-prop': 'off',
      'vue/html-closing-bracket-newline': 'off',
      'vue/html-indent': ['error', 2],
    },
  },
  outsideShell,
  ...floors.flatMap((rooms, floor) =>
    floor === floors.length - 1
      ? []
      : [{
        files: rooms.map((room) => `src/${room}/**/*.{ts,vue}`),
        ignores: ['**/*.test.ts'],
        rules: { 'no-restricted-imports': ['error', { patterns: [{ group: roomsAbove(floor), message: 'Imports run downwards only.' }] }] },
      }]),
)
