/** The look of every document of the app, the local web pages included. */
import 'virtual:uno.css'
import './style.css'
