import { readdirSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import UnoCSS from 'unocss/vite'
import Components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vite'

const source = fileURLToPath(new URL('src', import.meta.url))

/** The local web pages are additional entry points of the same build and keep their URLs. */
const localPages = readdirSync(`${source}/hybrid/html`)
  .filter((file) => file.endsWith('.html'))
  .map((file) => `${source}/hybrid/html/${file}`)

export default defineConfig({
  root: source,
  envDir: fileURLToPath(new URL('.', import.meta.url)),
  cacheDir: fileURLToPath(new URL('node_modules/.vite', import.meta.url)),
  resolve: { alias: { '@': source, '@contract': fileURLToPath(new URL('contract', import.meta.url)) } },
  plugins: [vue(), UnoCSS(), Components({ dirs: [], resolvers: [VantResolver()], dts: `${source}/components.d.ts` })],
  build: {
    outDir: fileURLToPath(new URL('dist', import.meta.url)),
    emptyOutDir: true,
    target: 'es2022',
    reportCompressedSize: false,
    rolldownOptions: { input: [`${source}/index.html`, ...localPages], checks: { pluginTimings: false } },
  },
})
