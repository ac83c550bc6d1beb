import type { RoutePath } from '@/routes'

/** The routes on which questions are answered or reviewed. */
export const practiceRoutes = {
  host: 'page_question/pages/question',
  byId: 'page_question/pages/untamedQuestions/untamedQuestions',
  mistakes: 'page_question/pages/wrongQue/wrongQue',
  collection: 'page_question/pages/collectQue/collectQue',
  training: 'page_question/pages/specializedQue/specializedQue',
  schoolById: 'page_question/pages/collatedPage/collatedPage',
  schoolPaper: 'page_question/pages/collatedRandom',
} satisfies Record<string, RoutePath>

/** The endpoints that a practice page accepts in its `url` query key. */
export const listPaths = {
  answered: '/questionInfoController/GetMyQuestionRecored',
  schoolAnswered: '/questionInfoController/school_GetMyQuestionRecored',
  collected: '/questionInfoController/GetCollectionQuestionRecored',
  ordered: '/questionInfoController/GetNoDoQuestionSort',
  unanswered: '/questionInfoController/GetNoDoQuestionInfo',
  collectedRandom: '/questionInfoController/randomColltionQuestionInfo',
  mistakesRandom: '/questionInfoController/randomErrQuestionInfo',
  schoolOrdered: '/questionInfoController/school_GetNoDoQuestionSort',
  schoolUnanswered: '/questionInfoController/school_GetNoDoQuestionInfo',
} as const
