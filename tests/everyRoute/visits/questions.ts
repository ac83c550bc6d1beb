import { listPaths } from '../../../src/common/questions/practiceRoutes'
import type { Visits } from '../routes'

export default {
  'page_question/pages/question': [{}, { query: { type: '1', url: listPaths.answered } }],
  'page_question/pages/untamedQuestions/untamedQuestions': { query: { url: listPaths.ordered } },
  'page_question/pages/wrongQue/wrongQue': { query: { type: '1', url: listPaths.answered } },
  'page_question/pages/collectQue/collectQue': { query: { type: '1', url: listPaths.collected } },
  'page_question/pages/aiQuestions/aiQuestions': { query: { mainCategory: '西方音乐史', subCategory: '巴洛克时期' } },
} satisfies Visits
