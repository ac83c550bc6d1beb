/*
 * An ESLint rule that keeps imports within the app's architecture. For each static import, dynamic
 * import and re-export, it turns the specifier into a path from the project's root, finds the
 * layers of both files and reports the first restriction broken. Packages are not checked.
 */
import { dirname, posix, relative, sep } from 'node:path'

/** The app's layers from the bottom up, as patterns of paths from the project's root. */
const layers = [
  /^(contract|src\/static)\//,
  /^src\/(shell\/|hybrid\/bridge\/|routes\b|routeQueries\b)/,
  /^src\/utils\//,
  /^src\/interface\//,
  /^src\/common\//,
  /^src\/store\//,
  /^src\/mixins\//,
  /^src\/components\//,
  /^src\/(pages|page_\w+|hybrid\/html)\//,
  /^src\/[^/]+$/,
]
/**
 * The index in `layers` of the pattern for pages; it must move with that pattern.
 */
const PAGES = 8

const aliases = { '@/': 'src/', '@contract/': 'contract/' }

/**
 * The first matching pattern wins; -1 means that the path is in no layer.
 */
const layerOf = (path) => layers.findIndex((pattern) => pattern.test(path))

/**
 * Both src/pages/first/own.ts and src/pages/first/parts/rule.ts give src/pages/first, so a page
 * may use its own parts.
 */
const pageFolderOf = (path) => posix.dirname(path).replace(/\/parts(\/.*)?$/, '')

/** The imported file's path from the project's root; undefined for a package. */
function resolveImport(file, specifier) {
  if (specifier.startsWith('.')) return posix.join(dirname(file), specifier)
  const alias = Object.keys(aliases).find((prefix) => specifier.startsWith(prefix))
  return alias && posix.join(aliases[alias], specifier.slice(alias.length))
}

function violation(file, target) {
  // Must come before the layer test: server/ has no layer, so its files would all count as
  // outside.
  if (file.startsWith('server/')) return /^(server|contract)\//.test(target) ? undefined : 'server'
  const [own, other] = [layerOf(file), layerOf(target)]
  if (own < 0 || other < 0) return 'outside'
  if (other > own) return 'upward'
  return own === PAGES && other === PAGES && pageFolderOf(file) !== pageFolderOf(target) ? 'otherPage' : undefined
}

export const layerRule = {
  meta: {
    type: 'problem',
    messages: {
      server: 'The back end imports only itself and contract/.',
      outside: 'This import leaves the layers of ARCHITECTURE.md.',
      upward: 'A layer imports only from the layers below it.',
      otherPage: "A page imports nothing from another page's folder: move it to a shared layer.",
    },
  },
  create(context) {
    const file = relative(context.cwd, context.filename).replaceAll(sep, '/')
    // `source` is null for an export of local names, and a computed dynamic import has no string
    // value; both are passed over.
    function check({ source }) {
      const target = typeof source?.value === 'string' && resolveImport(file, source.value)
      const messageId = target && violation(file, target)
      if (messageId) context.report({ node: source, messageId })
    }
    return {
      ImportDeclaration: check,
      ImportExpression: check,
      ExportAllDeclaration: check,
      ExportNamedDeclaration: check,
    }
  },
}
