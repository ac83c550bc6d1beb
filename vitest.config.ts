/*
 * Runs the tests as two projects, `src` in happy-dom and the rest in Node, which both inherit the
 * plugin, aliases and limits through `extends`.
 */
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'

/**
 * Resolves against this file's folder, so the working directory doesn't matter.
 */
const folder = (name: string) => fileURLToPath(new URL(name, import.meta.url))

export default defineConfig({
  plugins: [vue()],
  resolve: { alias: { '@': folder('src'), '@contract': folder('contract') } },
  test: {
    restoreMocks: true,
    testTimeout: 30_000,
    hookTimeout: 30_000,
    projects: [
      { extends: true, test: { name: 'app', include: ['src/**/*.test.ts'], environment: 'happy-dom' } },
      {
        extends: true,
        test: {
          name: 'server',
          include: ['{server,contract,scripts}/**/*.test.ts'],
          environment: 'node',
          env: { TEST_CONTROLS: '1', DATA_DIR: '' },
        },
      },
    ],
  },
})
