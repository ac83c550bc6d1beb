import type { Rolldown } from 'vite'

type Graph = Rolldown.ChunkingContext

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
export const startChunks = (app: string, signIn: string, localPages: string[]): Rolldown.CodeSplittingGroup[] => [
  // A local page must not import the next two chunks: that would start the app inside its frame.
  group('common', (graph) => {
    const local = withImports(localPages, graph, 'all')
    return [...withImports([app, signIn], graph)].filter((id) => local.has(id))
  }),
  group('index', (graph) => withImports([app], graph)),
  group('signIn', (graph) => withImports([signIn], graph)),
  // The first tab's carousel, with the helpers that all of Vant shares.
  { name: 'swipe', test: /vant[\\/]es[\\/]swipe(-item)?[\\/]/ },
]
