import type { Plugin, Rolldown } from 'vite'

type Screen = 'guide' | 'signIn' | 'firstTab'

/** The scripts and style sheets that a module's chunk needs, itself included. */
function filesOf(moduleId: string, bundle: Rolldown.OutputBundle) {
  const chunks = Object.values(bundle).filter((file) => file.type === 'chunk')
  const needed = new Set(chunks.filter((chunk) => chunk.moduleIds.includes(moduleId)))
  if (!needed.size) throw new Error(`No chunk holds ${moduleId}`)
  for (const { imports } of needed) for (const chunk of chunks) if (imports.includes(chunk.fileName)) needed.add(chunk)
  return [...needed].flatMap((chunk) => [chunk.fileName, ...(chunk.viteMetadata?.importedCss ?? [])])
}

/** Makes the same choice as `firstScreen` in startup.ts, before any script has arrived. */
const preloadScript = (files: Record<string, string[]>) => `{
  const screen = !localStorage.first_flag ? 'guide' : localStorage.Authorization ? 'firstTab' : 'signIn'
  for (const file of ${JSON.stringify(files)}[screen]) {
    const kind = file.endsWith('.css') ? { rel: 'preload', as: 'style' } : { rel: 'modulepreload' }
    document.head.append(Object.assign(document.createElement('link'), kind, { href: '/' + file, crossOrigin: '' }))
  }
}`

/** Adds a tiny script to index.html that asks for the first screen's files while the entry is still on its way. */
export const preloadFirstScreen = (screens: Record<Screen, string>): Plugin => ({
  name: 'preload-first-screen',
  enforce: 'post',
  generateBundle(_options, bundle) {
    const page = bundle['index.html'] as Rolldown.OutputAsset
    const html = String(page.source)
    const files = Object.entries(screens).map(([screen, moduleId]) => [
      screen,
      filesOf(moduleId, bundle).filter((file) => !html.includes(file)),
    ])
    const script = this.emitFile({
      type: 'asset',
      name: 'preload.js',
      source: preloadScript(Object.fromEntries(files)),
    })
    page.source = html.replace(
      '</title>',
      `</title><script async fetchpriority="high" src="/${this.getFileName(script)}"></script>`,
    )
  },
})
