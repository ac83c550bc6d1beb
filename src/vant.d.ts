/** Declares Vant's components for the templates; the build imports those that are used. */
import 'vant'
