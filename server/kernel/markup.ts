const escapes: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }

/** Text for a place where markup is read. */
export const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => escapes[sign]!)
