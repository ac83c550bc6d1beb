import { Marked } from 'marked'

const signs: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
const asText = ({ text }: { text: string }) => text.replace(/[&<>"]/g, (sign) => signs[sign]!)

/** HTML is escaped and images are rendered as text, so that an answer never loads anything. */
const marked = new Marked({ breaks: true, renderer: { html: asText, image: asText } })

export const markdownToHtml = (markdown: string) => marked.parse(markdown, { async: false })
