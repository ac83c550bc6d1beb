/** Global styles, shared with the local web pages. */
import 'virtual:uno.css'
import './style.css'
