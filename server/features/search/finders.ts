/*
 * Brings the finders of the separate kinds together under one query shape, for the overview, for
 * single categories and for suggestions.
 */
import type { SearchKind, SearchOverview, SearchRecords } from '@contract/search'
import { findActivities } from './kinds/activities'
import { findPeople } from './kinds/people'
import { findPosts, findTopics } from './kinds/posts'
import { findVideos } from './kinds/videos'
import type { Finder, SearchQuery } from './query'

const finders: { [Kind in SearchKind]: Finder<SearchRecords[Kind]> } = {
  course: findVideos('course'),
  video: findVideos('video'),
  teacher: findPeople('teacher'),
  article: findPosts,
  activity: findActivities,
  topic: findTopics,
  user: findPeople('user'),
}

/**
 * Without an argument, findVideos yields courses and lessons together, unlike the two separate
 * entries above.
 */
export const categoryFinders = {
  video: findVideos(),
  teacher: finders.teacher,
  article: finders.article,
  user: finders.user,
  activities: finders.activity,
}

export function overviewOf(query: SearchQuery) {
  // The same limit goes to each finder, so it applies to each kind and not to the whole overview.
  // Totals land under names such as courseCount.
  const found = Object.entries(finders).map(([kind, find]) => ({ kind, ...find(query) }))
  return {
    ...Object.fromEntries(found.map(({ kind, list }) => [kind, list])),
    typeInfo: Object.fromEntries(found.map(({ kind, total }) => [`${kind}Count`, total])),
  } as SearchOverview
}

/** Titles and names that contain the keyword; those that begin with it come first. */
export function suggestionsFor(query: SearchQuery) {
  const names = [
    ...finders.topic(query).list.map(({ title }) => title),
    ...categoryFinders.video(query).list.map(({ assembleName, title }) => assembleName ?? title),
    ...finders.user(query).list.map(({ nickname }) => nickname),
    ...finders.activity(query).list.map(({ Title }) => Title),
  ]
  // 0 means that the name begins with the keyword, -1 that it was found through another field,
  // such as an activity's organizer; the filter drops the latter.
  const placeIn = (name: string) => name.toLowerCase().indexOf(query.keyword.toLowerCase())
  // Math.sign makes all later positions equal, and the stable sort then keeps the finders' order:
  // for "ab", "Abba" (0) precedes "Cab" (2, so 1).
  return [...new Set(names)]
    .filter((name) => placeIn(name) >= 0)
    .sort((a, b) => Math.sign(placeIn(a)) - Math.sign(placeIn(b)))
    .slice(0, query.limit)
}
