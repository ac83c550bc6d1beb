/** Global styles, shared with the local web pages. */
import 'virtual:uno.css'
import './style.css'

/** The first paint doesn't wait for the icons' font. */
void import('virtual:uno:icons.css')
