import { apiBase } from '@/shell/device'
import type { UrlParams } from './address'

export interface Book {
  id: string
  title: string
  totalPages: number
  fileType: 'Image' | 'Demo'
  isOnline?: true
}

/** Stored data of the first version lies under this id, whichever book it was made in. */
export const LEGACY_BOOK_ID = 'default-book'

export const DEMO_PAGES = [
  {
    title: '图片 3D翻页阅读器',
    subtitle: '精简版',
    items: ['3D翻页动画', '图片按需加载', '缩放+拖拽移动', '书签功能', '涂鸦功能', '模式切换'],
  },
  {
    title: '使用说明',
    items: ['📖 阅读模式：正常翻页', '✋ 移动模式：拖拽移动', '✏️ 涂鸦模式：页面绘制', '🔖 书签：快速跳转'],
  },
]

const generateBookId = (fileName: string) => `book_${fileName.replace(/[^a-z\d]/gi, '_')}_${Date.now()}`

/** The book that the address names, or else the demonstration book. */
export function bookOf({ fileId, fileName, totalPages }: UrlParams): Book {
  if (!fileId || totalPages <= 0) {
    const id = generateBookId('图片3D翻页阅读器演示')
    return { id, title: '图片 3D翻页阅读器演示', totalPages: DEMO_PAGES.length, fileType: 'Demo' }
  }
  const title = fileName || '图片书籍'
  const id = fileId === LEGACY_BOOK_ID ? generateBookId(title) : fileId
  return { id, title, totalPages, fileType: 'Image', isOnline: true }
}

export const pageImageAddress = (bookId: string, pageIndex: number) =>
  `${apiBase}/artFile/Books/${encodeURIComponent(bookId)}/${pageIndex + 1}.svg`

export const pageName = (pageIndex: number) => `第${pageIndex + 1}页`
