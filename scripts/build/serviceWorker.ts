import { VitePWA } from 'vite-plugin-pwa'

/** Larger scripts are heavy libraries: like media, they are cached when a page first needs them. */
const LARGEST_PRECACHED_SCRIPT = 200 * 1024

/** The manifest and a service worker that answers only for the files of this build. */
export const serviceWorker = () =>
  VitePWA({
    injectRegister: false,
    manifest: {
      name: 'Tolvar艺术',
      short_name: 'Tolvar艺术',
      description: '艺考备考与音乐学习',
      lang: 'zh-CN',
      theme_color: '#ffffff',
      background_color: '#ffffff',
      icons: [
        { src: 'icons/192.png', sizes: '192x192', type: 'image/png' },
        { src: 'icons/512.png', sizes: '512x512', type: 'image/png' },
        { src: 'icons/maskable.png', sizes: '512x512', type: 'image/png', purpose: 'maskable' },
      ],
    },
    includeManifestIcons: false,
    workbox: {
      globPatterns: ['**/*.{html,js,css,svg,woff2}'],
      maximumFileSizeToCacheInBytes: Number.MAX_SAFE_INTEGER,
      manifestTransforms: [
        (files) => ({
          manifest: files.filter(({ url, size }) => !url.endsWith('.js') || size <= LARGEST_PRECACHED_SCRIPT),
        }),
      ],
      // Routes stand behind the "#", so no other path may be answered with the app's HTML.
      navigateFallback: null,
      ignoreURLParametersMatching: [/./],
      clientsClaim: true,
      inlineWorkboxRuntime: true,
      runtimeCaching: [
        {
          urlPattern: ({ sameOrigin, url, request }) =>
            sameOrigin && url.pathname.startsWith('/assets/') && !request.headers.has('range'),
          handler: 'CacheFirst',
          options: { cacheName: 'large-assets', expiration: { maxEntries: 100, purgeOnQuotaError: true } },
        },
      ],
    },
  })
