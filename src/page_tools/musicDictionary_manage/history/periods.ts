/**
 * Defines the periods of both music histories and translates culture and period ids into the names
 * used as categories.
 */
export type Culture = 'western' | 'chinese'

export const cultures: Record<Culture, string> = { western: '西方音乐史', chinese: '中国音乐史' }

/** A period's name is also its category on the server. */
interface Period {
  id: string
  name: string
}

/**
 * The order matters: the first period of a list is selected when a newly chosen culture lacks the
 * current one.
 */
export const periods: Record<Culture, Period[]> = {
  western: [
    { id: 'ancient', name: '远古音乐' },
    { id: 'medieval', name: '中世纪' },
    { id: 'renaissance', name: '文艺复兴' },
    { id: 'baroque', name: '巴洛克' },
    { id: 'classical', name: '古典主义' },
    { id: 'romantic', name: '浪漫主义' },
    { id: 'modern', name: '现代' },
    { id: 'contemporary', name: '当代' },
  ],
  chinese: [
    { id: 'pre_qin', name: '先秦' },
    { id: 'han_tang', name: '汉唐' },
    { id: 'song_yuan', name: '宋元' },
    { id: 'ming_qing', name: '明清' },
    { id: 'modern_cn', name: '近现代' },
    { id: 'contemporary_cn', name: '当代' },
  ],
}

/**
 * Own keys only, so inherited names such as 'toString' are refused, as is a missing text.
 */
export const isCulture = (text = ''): text is Culture => Object.hasOwn(cultures, text)

export const hasPeriod = (culture: Culture, id: string) => periods[culture].some((period) => period.id === id)

/**
 * An id that the culture doesn't have gives '远古音乐'.
 */
export const subCategoryOf = (culture: Culture, id: string) =>
  periods[culture].find((period) => period.id === id)?.name ?? '远古音乐'
