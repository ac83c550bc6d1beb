/*
 * Builds the options of a category filter from the server's list, which is kept in memory for five
 * minutes. getCategoryOptions gets the list through readCategories, makes an option of each
 * category and can put one with the total in front. Colors come from the default table by id, not
 * from the server's record: an id of 12 gets the grey fallback.
 */
import { getActivityCategories } from '@/interface/activities/activityApi'
import type { ActivityCategory } from '@contract/activities'

type Category = Pick<ActivityCategory, 'id' | 'name'> & Partial<ActivityCategory>

const CACHE_LIFETIME = 300_000

const defaultCategories = [
  ['学术讲座', '#2196F3'],
  ['文化活动', '#E91E63'],
  ['体育比赛', '#4CAF50'],
  ['志愿服务', '#9C27B0'],
  ['社团活动', '#FF9800'],
  ['招聘宣讲', '#03A9F4'],
  ['艺术表演', '#8BC34A'],
  ['技能培训', '#795548'],
  ['公益活动', '#3F51B5'],
  ['其他', '#9E9E9E'],
].map(([name, color], index) => ({ id: index + 1, name: name!, color: color! }))

let cache: { categories: Category[]; requestedAt: number } | undefined

async function readCategories(isForced: boolean): Promise<Category[]> {
  // Taken before the request, so the lifetime counts from the asking, not from the reply.
  const requestedAt = Date.now()
  if (!isForced && cache && requestedAt - cache.requestedAt < CACHE_LIFETIME) return cache.categories
  const reply = await getActivityCategories().catch((error) => console.error('获取分类数据失败:', error))
  // A failed request leaves the cache as it is, so the next call asks again.
  if (!reply) return cache?.categories ?? defaultCategories

  const isUsable = Array.isArray(reply.data) && reply.data.length > 0
  if (!isUsable) console.warn('获取分类数据格式不正确，使用默认分类数据')
  // An empty or malformed list is cached as the defaults, which then stand for five minutes.
  cache = { categories: isUsable ? reply.data : defaultCategories, requestedAt }
  return cache.categories
}

/** By id or by name. */
const getCategoryColor = (key: number | string, fallback = '#9E9E9E') =>
  defaultCategories.find(({ id, name }) => id === Number(key) || name === key)?.color ?? fallback

const optionOf = (value: number | 'all', label: string, activityCount: number, color: string) => ({
  value,
  label,
  text: label,
  activityCount,
  color,
})

/** The options of a category filter. Never rejects: without the server's list there are default categories. */
export async function getCategoryOptions(includesAll = true, isForced = false) {
  const options = (await readCategories(isForced)).map(({ id, name, activityCount }) =>
    optionOf(id, name, activityCount ?? 0, getCategoryColor(id)),
  )
  const total = options.reduce((sum, { activityCount }) => sum + activityCount, 0)
  return includesAll ? [optionOf('all', '全部', total, '#333333'), ...options] : options
}
