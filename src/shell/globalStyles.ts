/** Global styles, shared with the local web pages. */
import 'virtual:uno.css'
import './style.css'

/** The icons of all pages are half of the CSS, so the first paint doesn't wait for them. */
void import('virtual:uno:icons.css')
