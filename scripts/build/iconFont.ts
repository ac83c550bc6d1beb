import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import subsetFont from 'subset-font'
import type { Preset } from 'unocss'

const read = (file: string) =>
  readFileSync(createRequire(import.meta.url).resolve(`@tabler/icons-webfont/dist/${file}`))

function readFont(name: string, suffix: string) {
  const rules = String(read(`${name}.css`)).matchAll(/\.ti-([\w-]+):before {\s*content: "\\(\w+)"/g)
  return {
    file: read(`fonts/${name}.ttf`),
    codes: new Map([...rules].map(([, icon, code]) => [icon + suffix, code!])),
    used: new Set<string>(),
  }
}

async function fontFace({ file, used }: ReturnType<typeof readFont>) {
  // Without the space, the line would take its height from another font and lift the glyph off the middle.
  const codes = ['20', ...[...used].sort()]
  const text = String.fromCodePoint(...codes.map((code) => parseInt(code, 16)))
  const subset = await subsetFont(file, text, { targetFormat: 'woff2' })
  const range = codes.map((code) => `U+${code}`).join()
  return `@font-face{font-family:icons;font-display:block;unicode-range:${range};src:url(data:font/woff2;base64,${subset.toString('base64')})}`
}

/**
 * The classes `i-tabler-…` as glyphs of a font that holds only the icons in use. As SVG masks, each icon would cost
 * the browser a document of its own, and a page a tenth of a second on a slow phone.
 */
export function iconFont(): Preset {
  const fonts = [readFont('tabler-icons', ''), readFont('tabler-icons-filled', '-filled')]

  function useIcon(name: string) {
    const font = fonts.find(({ codes }) => codes.has(name))
    if (!font) throw new Error(`Unknown icon: ${name}`)
    const code = font.codes.get(name)!
    font.used.add(code)
    return { '--icon': `"\\${code}"` }
  }

  const getCSS = async () => (await Promise.all(fonts.filter(({ used }) => used.size).map(fontFace))).join('')

  return {
    name: 'icon-font',
    rules: [[/^i-tabler-([a-z\d-]*[a-z\d])$/, ([, name]) => useIcon(name!), { layer: 'icons' }]],
    preflights: [{ layer: 'icons', getCSS }],
  }
}
