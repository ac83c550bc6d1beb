import type { RoutePath } from '@/routes'
import { openPage } from '@/shell/pageStack'
import { currentSchool } from '@/utils/session'
import { listPaths, practiceRoutes } from './practiceRoutes'

/** Filters for a practice. They are passed in the page's query, so they survive a reload. */
export interface PracticeSetup {
  knowledgePointID?: string | number
  /** Special training: "1" to "5"; without it a mixed set. */
  difficulty?: string
  /** "1": today's mistakes only. */
  todayError?: '1'
  /** Collected questions: the tab's filter and order, and the id and index of the question to start at. */
  collectionLevel?: string
  todayCollection?: '1'
  sortType?: string
  topicId?: number
  topicIndex?: number
}

interface PracticeTarget {
  route: RoutePath
  url?: string
  model?: 'test'
  /** "1" opens a review instead of a practice. */
  type?: '1'
  ofSchool?: true
}

const practiceModes = {
  random: { route: practiceRoutes.host },
  ordered: { route: practiceRoutes.byId, url: listPaths.ordered },
  unanswered: { route: practiceRoutes.byId, url: listPaths.unanswered, model: 'test' },
  answeredReview: { route: practiceRoutes.host, type: '1', url: listPaths.answered },
  answeredAgain: { route: practiceRoutes.host, url: listPaths.answered },

  mistakesRandom: { route: practiceRoutes.byId, url: listPaths.mistakesRandom },
  mistakesReview: { route: practiceRoutes.mistakes, type: '1', url: listPaths.answered },
  mistakesAgain: { route: practiceRoutes.mistakes, url: listPaths.answered },

  collectedRandom: { route: practiceRoutes.byId, url: listPaths.collectedRandom },
  /** The page reports star changes to its opener: `channel.on('collectionLevel', ({ id, level }) => …)`. */
  collectedReview: { route: practiceRoutes.collection, type: '1', url: listPaths.collected },
  collectedAgain: { route: practiceRoutes.collection, url: listPaths.collected },

  training: { route: practiceRoutes.training },

  schoolRandom: { route: practiceRoutes.schoolPaper, ofSchool: true },
  schoolOrdered: { route: practiceRoutes.schoolById, url: listPaths.schoolOrdered, model: 'test', ofSchool: true },
  schoolUnanswered: {
    route: practiceRoutes.schoolById,
    url: listPaths.schoolUnanswered,
    model: 'test',
    ofSchool: true,
  },
  schoolAnsweredReview: {
    route: practiceRoutes.host,
    type: '1',
    url: listPaths.schoolAnswered,
    model: 'test',
    ofSchool: true,
  },
  schoolAnsweredAgain: { route: practiceRoutes.host, url: listPaths.schoolAnswered, model: 'test', ofSchool: true },
} satisfies Record<string, PracticeTarget>

export type PracticeMode = keyof typeof practiceModes

/** Opens a practice of the current plate; resolves to the opened page's event channel. */
export function startPractice(mode: PracticeMode, setup: PracticeSetup = {}) {
  const { route, ofSchool, ...query }: PracticeTarget = practiceModes[mode]
  return openPage(route, { ...query, ...(ofSchool && { schoolID: currentSchool()?.schoolID ?? '' }), ...setup })
}
