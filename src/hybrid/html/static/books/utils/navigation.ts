/*
 * Builds the addresses of the book pages and moves between them. The `goTo` functions turn a book
 * or category into parameters, `navigateTo` has the address built, and `buildTargetUrl` merges
 * these parameters with those carried over from the current address. The address is thus the state
 * handed from page to page, and the token is removed both when reading the current query and when
 * adding parameters.
 */
import { queryOf, writeQuery, type Params } from './query'

const PAGE_MAP = new Map([
  ['public-books', 'public-books.html'],
  ['books-list', 'books-list.html'],
  ['my-books', 'my-books.html'],
  ['reader', 'reader.html'],
  ['pdf-viewer', 'pdfViewer.html'],
  ['terms', 'terms.html'],
  ['recommend', 'public-books.html'],
  ['bookstore', 'public-books.html'],
  ['list', 'books-list.html'],
  ['shelf', 'my-books.html'],
])

/** What a target takes over from the current address unless the caller names a value. */
const BASE_PARAMS = ['statusBarHeight']
/**
 * Looked up by the id the caller uses, not by the file: 'books-list' takes over the category,
 * while its alias 'list' takes over just the status bar height.
 */
const PAGE_SPECIFIC_PARAMS: Record<string, string[]> = {
  'books-list': ['categoryId', 'categoryName', 'search'],
  reader: ['fileId', 'fileName', 'fileType', 'filePath', 'isPublic', 'isServerFile', 'downloadUrl'],
  'pdf-viewer': ['fileId', 'fileName', 'filePath'],
}

/**
 * '44px' gives 44, and anything that does not start with a number gives 0.
 */
const wholeNumber = (value: unknown) => parseInt(String(value)) || 0

/** The token travels over the bridge, never in an address. */
const withoutToken = ({ Authorization, ...params }: Params): Params => params

export function getCurrentUrlParams() {
  const params = withoutToken(Object.fromEntries(new URLSearchParams(location.search)))
  if ('statusBarHeight' in params) params.statusBarHeight = wholeNumber(params.statusBarHeight)
  return params
}

export function buildTargetUrl(targetPage: string, additionalParams: Params = {}) {
  const file = PAGE_MAP.get(targetPage)
  if (!file) throw new Error(`未知的目标页面: ${targetPage}`)
  const current = getCurrentUrlParams()
  const carriedKeys = [...BASE_PARAMS, ...(PAGE_SPECIFIC_PARAMS[targetPage] ?? [])]
  // An empty, false or zero value from the caller gives way to the one in the current address. If
  // that is missing too, `queryOf` leaves the key out.
  const carried = Object.fromEntries(carriedKeys.map((key) => [key, additionalParams[key] || current[key]]))
  // Assigned only if there is a value, so a missing height stays missing instead of becoming 0.
  carried.statusBarHeight &&= wholeNumber(carried.statusBarHeight)
  // The list page decodes this name twice.
  carried.categoryName &&= encodeURIComponent(carried.categoryName)
  // Carried keys are left out here, or a caller's empty value would overwrite the one just taken
  // from the address.
  const others = Object.entries(withoutToken(additionalParams)).filter(([key]) => !carriedKeys.includes(key))
  return file + queryOf({ ...carried, ...Object.fromEntries(others) })
}

/** An unknown id names a file beside the page; encoded, it cannot lead to another host or run as script. */
export function getNavigationUrl(targetPage: string, additionalParams?: Params) {
  try {
    return buildTargetUrl(targetPage, additionalParams)
  } catch (error) {
    console.error('构建跳转URL失败:', error)
    // A known target still opens its page here, only without parameters.
    return PAGE_MAP.get(targetPage) ?? `${encodeURIComponent(targetPage)}.html`
  }
}

export function navigateTo(targetPage: string, additionalParams?: Params, options: { replace?: boolean } = {}) {
  if (!targetPage) return console.error('页面跳转失败:', new Error('目标页面参数无效'))
  // With `replace` the current page leaves the history, so going back skips it.
  location[options.replace ? 'replace' : 'assign'](getNavigationUrl(targetPage, additionalParams))
}

/**
 * New values win over current ones, and null or an empty string removes a key. By default no
 * history entry is added.
 */
export const updateCurrentPageParams = (newParams: Params, replace = true) =>
  writeQuery({ ...getCurrentUrlParams(), ...withoutToken(newParams) }, replace)

export const goToRecommend = (params?: Params) => navigateTo('public-books', params)

export const goToMyBooks = (params?: Params) => navigateTo('my-books', params)

/**
 * The text 'null' counts as no category, as an empty id does. A given category wins over the same
 * keys in `params`.
 */
export const goToBooksList = (categoryId?: string | number, categoryName = '全部', params?: Params) =>
  navigateTo('books-list', { ...params, ...(categoryId && categoryId !== 'null' ? { categoryId, categoryName } : {}) })

const fileParamsOf = (book: Params) => ({
  fileId: book.id || book.fileId,
  fileName: book.name || book.fileName,
  filePath: book.path || book.filePath,
})

/**
 * `params` comes last and can override what the book supplies. Without a download address the
 * book's path is used.
 */
export const goToReader = (book: Params, params?: Params) =>
  navigateTo('reader', {
    ...fileParamsOf(book),
    fileType: book.type || book.fileType,
    isPublic: book.isPublic,
    isServerFile: book.isServerFile,
    downloadUrl: book.downloadUrl || book.path,
    ...params,
  })

export const goToPdfViewer = (book: Params, params?: Params) =>
  navigateTo('pdf-viewer', { ...fileParamsOf(book), ...params })

/**
 * A length of 1 means the page was opened directly and has nothing to go back to.
 */
export const goBack = () => (history.length > 1 ? history.back() : goToRecommend())
