import type { RoutePath } from '@/routes'
import { openPage } from '@/shell/pageStack'
import { currentSchool } from '@/utils/session'
import { lists, pages } from './addresses'

/** What narrows a practice down; it travels in the page's address and so outlives a reload. */
export interface PracticeSetup {
  knowledgePointID?: string | number
  /** Special training: "1" to "5"; without it a mixed set. */
  difficulty?: string
  /** "1": today's mistakes only. */
  todayError?: '1'
  /** Collected questions: the tab's filter and order, and the question to begin with by its id and place. */
  collectionLevel?: string
  todayCollection?: '1'
  sortType?: string
  topicId?: number
  topicIndex?: number
}

interface Door {
  route: RoutePath
  url?: string
  model?: 'test'
  /** "1" looks back at answered questions. */
  type?: '1'
  ofSchool?: true
}

/** Every way into a practice. */
const doors = {
  random: { route: pages.host },
  ordered: { route: pages.byId, url: lists.ordered },
  unanswered: { route: pages.byId, url: lists.unanswered, model: 'test' },
  answeredReview: { route: pages.host, type: '1', url: lists.answered },
  answeredAgain: { route: pages.host, url: lists.answered },

  mistakesRandom: { route: pages.byId, url: lists.mistakesRandom },
  mistakesReview: { route: pages.mistakes, type: '1', url: lists.answered },
  mistakesAgain: { route: pages.mistakes, url: lists.answered },

  collectedRandom: { route: pages.byId, url: lists.collectedRandom },
  /** The page tells its opener of changed stars: `channel.on('collectionLevel', ({ id, level }) => …)`. */
  collectedReview: { route: pages.collection, type: '1', url: lists.collected },
  collectedAgain: { route: pages.collection, url: lists.collected },

  training: { route: pages.training },

  schoolRandom: { route: pages.schoolPaper, ofSchool: true },
  schoolOrdered: { route: pages.schoolById, url: lists.schoolOrdered, model: 'test', ofSchool: true },
  schoolUnanswered: { route: pages.schoolById, url: lists.schoolUnanswered, model: 'test', ofSchool: true },
  schoolAnsweredReview: { route: pages.host, type: '1', url: lists.schoolAnswered, model: 'test', ofSchool: true },
  schoolAnsweredAgain: { route: pages.host, url: lists.schoolAnswered, model: 'test', ofSchool: true },
} satisfies Record<string, Door>

export type PracticeMode = keyof typeof doors

/** Opens a practice of the current plate; yields the channel to its page. */
export function startPractice(mode: PracticeMode, setup: PracticeSetup = {}) {
  const { route, ofSchool, ...query }: Door = doors[mode]
  return openPage(route, { ...query, ...(ofSchool && { schoolID: currentSchool()?.schoolID ?? '' }), ...setup })
}
