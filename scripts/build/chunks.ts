import type { Rolldown } from 'vite'

type Graph = Rolldown.ChunkingContext
type StartModules = Record<'app' | 'signIn' | 'firstTab', string>

/** The given modules and everything they import. */
function withImports(roots: string[], graph: Graph, kind: 'static' | 'all' = 'static') {
  const modules = new Set(roots)
  for (const id of modules) {
    const { importedIds = [], dynamicallyImportedIds = [] } = graph.getModuleInfo(id) ?? {}
    for (const imported of kind === 'all' ? [...importedIds, ...dynamicallyImportedIds] : importedIds)
      modules.add(imported)
  }
  return modules
}

function group(name: string, findModules: (graph: Graph) => Iterable<string>): Rolldown.CodeSplittingGroup {
  let modules: Set<string> | undefined
  return { debugName: name, name: (id, graph) => ((modules ??= new Set(findModules(graph))).has(id) ? name : null) }
}

/**
 * Joins the modules that a first visit always loads together; all others are split automatically. A library's index
 * file counts with all that the app uses of it, so the entry and the sign-in page should import neither Vant nor VueUse.
 */
export function startChunks(
  { app, signIn, firstTab }: StartModules,
  localPages: string[],
): Rolldown.CodeSplittingGroup[] {
  // A local page must not import the app's own chunks: that would start the app inside its frame.
  const sharedWithLocalPages = (roots: string[]) => (graph: Graph) => {
    const local = withImports(localPages, graph, 'all')
    return [...withImports(roots, graph)].filter((id) => local.has(id))
  }
  return [
    group('common', sharedWithLocalPages([app, signIn])),
    group('index', (graph) => withImports([app], graph)),
    group('signIn', (graph) => withImports([signIn], graph)),
    // The carousel of the guide and the first tab, with the helpers that all of Vant shares.
    { name: 'swipe', test: /vant[\\/]es[\\/]swipe(-item)?[\\/]/ },
    group('pieces', sharedWithLocalPages([firstTab])),
    group('firstTab', (graph) => withImports([firstTab], graph)),
  ]
}
