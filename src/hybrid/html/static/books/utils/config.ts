/*
 * Holds the settings of the book pages as plain constants, with a few lookups that read them. The
 * API address comes from the device shell, and `getApiUrl` joins paths to it. Nothing here checks
 * or applies a limit by itself; that is up to whoever reads the value.
 */
import { apiBase } from '@/shell/device'

export const API_CONFIG = {
  baseURL: apiBase,
  timeout: 10_000,
  retryCount: 3,
  retryDelay: 1000,
  headers: { 'Content-Type': 'application/json', Accept: 'application/json' },
}

export const CACHE_CONFIG = {
  BOOK_TYPES_KEY: 'public_books_types_cache',
  STATISTICS_KEY: 'public_books_statistics_cache',
  USER_BOOKS_KEY: 'user_books_cache',
  CACHE_DURATION: 300_000,
  LONG_CACHE_DURATION: 1_800_000,
  CACHE_VERSION: '1.0.0',
}

export const PAGE_CONFIG = {
  DEFAULT_PAGE_SIZE: 20,
  MAX_PAGE_SIZE: 100,
  BOOKS_PER_ROW: 3,
  FEATURED_BOOKS_COUNT: 6,
  CATEGORY_BOOKS_COUNT: 3,
  MIN_SEARCH_LENGTH: 2,
  SEARCH_DEBOUNCE_DELAY: 300,
}

/**
 * The size limit is 104,857,600, which `formatFileSize` writes as '100 MB'. The types are in lower
 * case, and the lookups below lower their argument to match.
 */
export const FILE_CONFIG = {
  SUPPORTED_TYPES: ['pdf', 'epub', 'txt', 'doc', 'docx'],
  MAX_FILE_SIZE: 100 * 1024 * 1024,
  /** A number is appended. */
  DEFAULT_COVER: `${import.meta.env.VITE_PLACEHOLDER_PICTURES ?? apiBase}/200/300?random=`,
  TYPE_ICONS: { pdf: '📄', epub: '📖', txt: '📝', doc: '📋', docx: '📋', default: '📄' },
}

export const UI_CONFIG = {
  ANIMATION_DURATION: 300,
  LONG_ANIMATION_DURATION: 500,
  SUCCESS_MESSAGE_DURATION: 2000,
  ERROR_MESSAGE_DURATION: 3000,
  WARNING_MESSAGE_DURATION: 2500,
  LOADING_MIN_DURATION: 500,
  COLORS: {
    primary: '#4facfe',
    secondary: '#ff6b6b',
    accent: '#43e97b',
    warning: '#ffd200',
    error: '#ff4757',
    success: '#2ed573',
  },
}

const MESSAGES = {
  NETWORK_ERROR: '网络连接失败，请检查网络设置',
  TIMEOUT_ERROR: '请求超时，请稍后重试',
  API_ERROR: '服务器错误，请稍后重试',
  AUTH_ERROR: '身份验证失败，请重新登录',
  PERMISSION_ERROR: '权限不足，无法执行此操作',
  FILE_NOT_FOUND: '文件不存在或已被删除',
  FILE_TOO_LARGE: '文件过大，请选择较小的文件',
  UNSUPPORTED_FILE_TYPE: '不支持的文件类型',
}

/**
 * Each code is its own name, as in TIMEOUT_ERROR: 'TIMEOUT_ERROR', so a new message brings its
 * code along and the code serves as the key into `MESSAGES`.
 */
const ERROR_CODES = Object.fromEntries(Object.keys(MESSAGES).map((code) => [code, code]))

export const ERROR_CONFIG = { ...(ERROR_CODES as Record<keyof typeof MESSAGES, string>), MESSAGES }

export const DEBUG_CONFIG = { ENABLED: true, LOG_LEVEL: 'info', PERFORMANCE_MONITORING: true, VERBOSE_API_LOGS: true }

/**
 * Drops one leading slash, so '/api/Book' and 'api/Book' give the same address.
 */
export const getApiUrl = (endpoint: string) => `${API_CONFIG.baseURL}/${endpoint.replace(/^\//, '')}`

/**
 * The `Map` holds just the listed types; on the plain object a name such as 'constructor' would
 * find an inherited member instead of the default icon.
 */
export const getFileTypeIcon = (fileType = '') =>
  new Map(Object.entries(FILE_CONFIG.TYPE_ICONS)).get(fileType.toLowerCase()) ?? FILE_CONFIG.TYPE_ICONS.default

export const isSupportedFileType = (fileType: string) => FILE_CONFIG.SUPPORTED_TYPES.includes(fileType.toLowerCase())

export { formatFileSize } from './fileHandler'
