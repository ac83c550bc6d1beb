/*
 * Builds the lint rules as a list in which a later entry overrides an earlier one for the files
 * that both match. The recommended TypeScript and Vue sets come first, and prettier follows to
 * switch off rules that clash with formatting. The project's own rules come after these, then two
 * entries narrowed by path: the import layers, and the ban on browser globals outside the shell.
 */
import prettier from 'eslint-config-prettier'
import { createTypeScriptImportResolver } from 'eslint-import-resolver-typescript'
import { importX } from 'eslint-plugin-import-x'
import vue from 'eslint-plugin-vue'
import typescript from 'typescript-eslint'
import { layerRule } from './scripts/lint/layers.mjs'

/**
 * Each name becomes an entry of `no-restricted-globals` with one shared message. The rule reports
 * references to the global itself, so a local variable or an import called `history` or `location`
 * passes.
 */
const browserGlobals = [
  'window',
  'document',
  'navigator',
  'localStorage',
  'sessionStorage',
  'location',
  'history',
  'indexedDB',
  'alert',
  'confirm',
  'fetch',
  'XMLHttpRequest',
  'WebSocket',
]

export default typescript.config(
  { ignores: ['dist', 'data', 'node_modules', 'test-results', 'playwright-report', '.cache'] },
  ...typescript.configs.recommended,
  ...vue.configs['flat/recommended'],
  prettier,
  // Applies to all files, because no-cycle parses a component with the options of the file that imports it.
  { languageOptions: { parserOptions: { parser: typescript.parser } } },
  {
    plugins: { 'import-x': importX, project: { rules: { layers: layerRule } } },
    settings: {
      'import-x/resolver-next': [createTypeScriptImportResolver()],
      'import-x/extensions': ['.ts', '.mjs', '.vue'],
      'import-x/parsers': { '@typescript-eslint/parser': ['.ts', '.mjs'], 'vue-eslint-parser': ['.vue'] },
    },
    rules: {
      'import-x/no-cycle': ['error', { ignoreExternal: true }],
      'import-x/no-duplicates': 'error',
      'import-x/no-unresolved': ['error', { ignore: ['^virtual:', '\\?'] }],
      'import-x/order': [
        'error',
        {
          groups: ['builtin', 'external', 'internal', 'parent', ['sibling', 'index']],
          pathGroups: [{ pattern: '@{,contract}/**', group: 'internal' }],
          alphabetize: { order: 'asc', caseInsensitive: true },
        },
      ],
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
      'vue/multi-word-component-names': 'off',
      'vue/no-v-html': 'error',
      'vue/no-restricted-syntax': [
        'error',
        {
          selector: 'VOnExpression[body.length>1]',
          message: 'Name a function: formatted without semicolons, these statements no longer compile.',
        },
      ],
      'vue/attributes-order': 'off',
      'vue/require-default-prop': 'off',
    },
  },
  { files: ['{contract,src,server}/**/*.{ts,vue}'], ignores: ['**/*.test.ts'], rules: { 'project/layers': 'error' } },
  {
    files: ['src/**/*.{ts,vue}'],
    ignores: ['src/shell/**', 'src/hybrid/html/**', 'src/hybrid/bridge/page.ts', 'src/**/*.test.ts'],
    rules: {
      'no-restricted-globals': [
        'error',
        ...browserGlobals.map((name) => ({ name, message: 'Only the shell touches the browser.' })),
      ],
    },
  },
)
