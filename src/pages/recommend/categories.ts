/**
 * The names are the source of `ViewName`, so adding one fails type checking until `viewTitles` has
 * its title.
 */
export const viewNames = ['featured', 'course', 'activity'] as const
export type ViewName = (typeof viewNames)[number]

export const viewTitles: Record<ViewName, string> = { featured: '精选', course: '课程', activity: '活动' }

export const MAIN_CATEGORY = '音乐'
