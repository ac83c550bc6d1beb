import { openPage } from '@/shell/pageStack'
import { currentSchool } from '@/utils/session'
import type { RoutePath } from '@/routes'

/** What narrows a practice down; it travels in the page's address and so outlives a reload. */
export interface PracticeSetup {
  knowledgePointID?: string | number
  /** Special training: "1" to "5"; without it a mixed set. */
  difficulty?: string
  /** "1": today's mistakes only. */
  todayError?: '1'
  /** Collected questions: the tab's filter and order, and the place of the question to begin with. */
  collectionLevel?: string
  todayCollection?: '1'
  sortType?: string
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

const host = 'page_question/pages/question'
const idList = 'page_question/pages/untamedQuestions/untamedQuestions'
const mistakes = 'page_question/pages/wrongQue/wrongQue'
const collection = 'page_question/pages/collectQue/collectQue'
const schoolList = 'page_question/pages/collatedPage/collatedPage'

const answered = '/questionInfoController/GetMyQuestionRecored'
const answeredOfSchool = '/questionInfoController/school_GetMyQuestionRecored'
const collected = '/questionInfoController/GetCollectionQuestionRecored'

/** Every way into a practice. */
const doors = {
  random: { route: host },
  ordered: { route: idList, url: '/questionInfoController/GetNoDoQuestionSort' },
  unanswered: { route: idList, url: '/questionInfoController/GetNoDoQuestionInfo', model: 'test' },
  answeredReview: { route: host, type: '1', url: answered },
  answeredAgain: { route: host, url: answered },
  /** The last finished practice. */
  lastReview: { route: host, type: '1' },

  mistakesRandom: { route: idList, url: '/questionInfoController/randomErrQuestionInfo' },
  mistakesReview: { route: mistakes, type: '1', url: answered },
  mistakesAgain: { route: mistakes, url: answered },

  collectedRandom: { route: idList, url: '/questionInfoController/randomColltionQuestionInfo' },
  /** The page tells its opener of changed stars: `channel.on('collectionLevel', ({ id, level }) => …)`. */
  collectedReview: { route: collection, type: '1', url: collected },
  collectedAgain: { route: collection, url: collected },

  training: { route: 'page_question/pages/specializedQue/specializedQue' },

  schoolRandom: { route: 'page_question/pages/collatedRandom', ofSchool: true },
  schoolOrdered: { route: schoolList, url: '/questionInfoController/school_GetNoDoQuestionSort', model: 'test', ofSchool: true },
  schoolUnanswered: { route: schoolList, url: '/questionInfoController/school_GetNoDoQuestionInfo', model: 'test', ofSchool: true },
  schoolAnsweredReview: { route: host, type: '1', url: answeredOfSchool, model: 'test', ofSchool: true },
  schoolAnsweredAgain: { route: host, url: answeredOfSchool, model: 'test', ofSchool: true },
} satisfies Record<string, Door>

export type PracticeMode = keyof typeof doors

/** Opens a practice of the current plate; yields the channel to its page. */
export function startPractice(mode: PracticeMode, setup: PracticeSetup = {}) {
  const { route, ofSchool, ...query }: Door = doors[mode]
  return openPage(route, { ...query, ...(ofSchool && { schoolID: currentSchool()?.schoolID ?? '' }), ...setup })
}
