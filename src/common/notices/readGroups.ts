import { markGroupRead } from '@/interface/notices/systemMessages'
import { fetchUnreadCount } from './unreadMessage'

/** Marks groups of system messages read, and lets the badges follow at once. */
export const readGroups = (groups: number[]) =>
  Promise.all(groups.map(markGroupRead)).then(fetchUnreadCount, (error) => console.error('一键已读失败:', error))
