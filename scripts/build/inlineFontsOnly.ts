import type { Plugin } from 'vite'

/** Vant's icon font is inlined, and names a copy on another host besides, which the security policy refuses. */
export const inlineFontsOnly = (): Plugin => ({
  name: 'inline-fonts-only',
  enforce: 'pre',
  transform: {
    filter: { id: /vant[\\/].*\.css$/ },
    handler: (css) => css.replace(/,url\(\/\/[^)]+\) format\("woff"\)/, ''),
  },
})
