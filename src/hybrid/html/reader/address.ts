export interface UrlParams {
  fileId?: string
  fileName?: string
  totalPages: number
  useNativeNav: boolean
}

export function getUrlParams(search: string): UrlParams {
  try {
    // URLSearchParams would turn a broken escape into other characters, and so name another book.
    decodeURIComponent(search)
  } catch (error) {
    console.warn('URL参数解析失败，使用空参数:', error)
    return { totalPages: 0, useNativeNav: false }
  }
  const { fileId, fileName, totalPages = '', useNativeNav } = Object.fromEntries(new URLSearchParams(search))
  return { fileId, fileName, totalPages: parseInt(totalPages, 10) || 0, useNativeNav: useNativeNav === '1' }
}
