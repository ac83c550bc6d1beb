import { readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import UnoCSS from 'unocss/vite'
import Components from 'unplugin-vue-components/vite'
import { defineConfig, normalizePath } from 'vite'
import { startChunks } from './scripts/build/chunks.ts'
import { compress } from './scripts/build/compress.ts'
import { inlineFontsOnly } from './scripts/build/inlineFontsOnly.ts'
import { preloadFirstScreen } from './scripts/build/preloadFirstScreen.ts'
import { serviceWorker } from './scripts/build/serviceWorker.ts'

const source = normalizePath(fileURLToPath(new URL('src', import.meta.url)))
const app = `${source}/index.html`
const signIn = `${source}/pages/login/login.vue`
const guide = `${source}/pages/initPage/initPage.vue`
const firstTab = `${source}/pages/recommend/recommend.vue`

/** The local web pages are additional entry points of the same build and keep their URLs. */
const localPages = readdirSync(`${source}/hybrid/html`)
  .filter((file) => file.endsWith('.html'))
  .map((file) => `${source}/hybrid/html/${file}`)

export default defineConfig({
  root: source,
  envDir: fileURLToPath(new URL('.', import.meta.url)),
  cacheDir: fileURLToPath(new URL('node_modules/.vite', import.meta.url)),
  resolve: { alias: { '@': source, '@contract': fileURLToPath(new URL('contract', import.meta.url)) } },
  plugins: [
    vue({ features: { optionsAPI: false } }),
    // Its wait in development would start a local page after its frame's load event, which counts as a failure.
    UnoCSS({ hmrTopLevelAwait: false }),
    Components({ dirs: [], resolvers: [VantResolver()], dts: false }),
    preloadFirstScreen({ guide, signIn, firstTab }),
    inlineFontsOnly(),
    serviceWorker(),
    compress(),
  ],
  build: {
    outDir: fileURLToPath(new URL('dist', import.meta.url)),
    emptyOutDir: true,
    target: 'es2022',
    reportCompressedSize: false,
    // The video libraries are this large, and load with the pages that need them.
    chunkSizeWarningLimit: 700,
    modulePreload: { polyfill: false },
    rolldownOptions: {
      input: [app, ...localPages],
      output: { codeSplitting: { groups: startChunks({ app, signIn, firstTab }, localPages) } },
      checks: { pluginTimings: false },
    },
  },
})
