/** This list grows with every page, so it is a chunk of its own and loaded after the first screen. */
export default import.meta.glob(['./pages/**/*.vue', './page_*/**/*.vue', '!./**/parts/**'])
