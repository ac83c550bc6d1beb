/*
 * Opens the question pages. Those that list answered, wrong or collected questions are visited by
 * an account that has some, and the others by the default student. The `url` queries come from the
 * app's own `listPaths`, so a renamed path needs no change here.
 */
import { listPaths } from '../../../src/common/questions/practiceRoutes'
import type { Visits } from '../routes'

/** Has answered, wrong and collected questions. */
const user = '101001'

/**
 * The shorthand `{ user }` is a whole visit, without a query.
 */
export default {
  'pages/study/study': { user },
  'page_question/pages/allCollect/allCollect': { user },
  'page_question/pages/collect/collect': { user },
  'page_question/pages/distribution/distribution': { user },
  'page_question/pages/wrongQuestionStatistics/wrongQuestionStatistics': { user },
  'page_question/pages/collatedPage/collatedPage': { query: { url: listPaths.schoolOrdered, model: 'test' } },
  'page_question/pages/question': [{}, { user, query: { type: '1', url: listPaths.answered } }],
  'page_question/pages/untamedQuestions/untamedQuestions': { query: { url: listPaths.ordered } },
  'page_question/pages/wrongQue/wrongQue': { user, query: { type: '1', url: listPaths.answered } },
  'page_question/pages/collectQue/collectQue': { user, query: { type: '1', url: listPaths.collected } },
  'page_question/pages/aiQuestions/aiQuestions': { query: { mainCategory: '西方音乐史', subCategory: '巴洛克时期' } },
} satisfies Visits
