import DOMPurify from 'dompurify'

const ALLOWED_TAGS = [
  ...'p br hr div section figure span b strong i em u s sub sup blockquote code pre h1 h2 h3 h4 h5 h6'.split(' '),
  ...'ul ol li table thead tbody tr th td img'.split(' '),
]
// No `class`, free `style` or `data-*`: with the app's own styles, markup could cover the screen.
const ALLOWED_ATTR = ['src', 'alt', 'width', 'height', 'colspan', 'rowspan', 'start']
const TEXT_STYLE = /^\s*(color|text-align|font-weight)\s*:[\w\s#(),.%-]+$/i

const purifier = DOMPurify()
purifier.addHook('uponSanitizeAttribute', (_element, attribute) => {
  if (attribute.attrName !== 'style') return
  attribute.attrValue = attribute.attrValue
    .split(';')
    .filter((declaration) => TEXT_STYLE.test(declaration))
    .join(';')
})
purifier.addHook('afterSanitizeAttributes', (element) => {
  if (element.nodeName === 'IMG' && !element.hasAttribute('alt')) element.setAttribute('alt', '图片')
})

/** Outside markup, reduced to an allow-list. `keepsTextStyles` also leaves colour, alignment and weight. */
export const sanitizeHtml = (html: string, keepsTextStyles = false) =>
  purifier.sanitize(html, {
    ALLOWED_TAGS,
    ALLOWED_ATTR: keepsTextStyles ? [...ALLOWED_ATTR, 'style'] : ALLOWED_ATTR,
    ALLOW_DATA_ATTR: false,
  })
