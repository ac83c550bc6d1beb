import { Marked } from 'marked'

const signs: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
const asText = ({ text }: { text: string }) => text.replace(/[&<>"]/g, (sign) => signs[sign]!)

/** Markup inside an answer stays text, and a picture is only named: an answer loads nothing. */
const marked = new Marked({ breaks: true, renderer: { html: asText, image: asText } })

export const markdownToHtml = (markdown: string) => marked.parse(markdown, { async: false })
