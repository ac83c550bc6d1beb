import { apiBase } from '@/shell/device'

const ARTICLE_ORIGIN: string | undefined = import.meta.env.VITE_ARTICLE_ORIGIN

/** In the editor a picture is a block of its own, which would leave its paragraph behind as a blank line. */
const PICTURE_PARAGRAPH = /<p\b[^<>]*>\s*(<img\b[^<>]*>)\s*<\/p>/gi

export const SAMPLE_ADDRESS = ARTICLE_ORIGIN ? `${ARTICLE_ORIGIN}/s/...` : `${apiBase}/standIn/articles/sample`

export function isArticleAddress(address: string) {
  try {
    return new URL(address).host === new URL(SAMPLE_ADDRESS).host
  } catch {
    return false
  }
}

/** "color" also matches a background colour that comes first. */
function keptStyle(style: string) {
  const kept = ['text-align', 'color', 'font-weight'].flatMap((name) => {
    const value = new RegExp(`${name}:\\s*([^;]+)`).exec(style)?.[1]
    return value ? `${name}:${value};` : []
  })
  return kept.length ? ` style="${kept.join('')}"` : ''
}

/** The body of an article page, with its lazy pictures and text styles. It still has to be sanitised. */
export function articleIn(page: string) {
  const start = page.indexOf('<div id="img-content"')
  if (start < 0) return ''
  return page
    .slice(start, page.indexOf('<div id="js_tags_preview_toast"'))
    .replaceAll('data-src', 'src')
    .replace(PICTURE_PARAGRAPH, '$1')
    .replace(/\sstyle="([^"]*)"/gi, (_attribute, style: string) => keptStyle(style))
}
