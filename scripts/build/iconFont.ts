import { readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import type { Preset } from 'unocss'
import { fontFace } from './fontFace.ts'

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

// Without the space, the line would take its height from another font and lift the glyph off the middle.
const iconFace = ({ file, used }: ReturnType<typeof readFont>) => fontFace('icons', file, ['20', ...[...used].sort()])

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

  const getCSS = async () => (await Promise.all(fonts.filter(({ used }) => used.size).map(iconFace))).join('')

  return {
    name: 'icon-font',
    rules: [[/^i-tabler-([a-z\d-]*[a-z\d])$/, ([, name]) => useIcon(name!), { layer: 'icons' }]],
    preflights: [{ layer: 'icons', getCSS }],
  }
}
