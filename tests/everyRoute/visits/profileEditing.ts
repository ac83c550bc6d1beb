/*
 * Opens the editing pages once for each variant that the query selects: four values of `pageType`,
 * and `showPages` left out, 2 and 3.
 */
import type { Visits } from '../routes'

export default {
  'page_homepage/pages/setInformation/setInformation': [1, 2, 3, 4].map((pageType) => ({ query: { pageType } })),
  'page_homepage/pages/authentication/authentication': [
    {},
    { query: { showPages: 2 } },
    { query: { showPages: 3 }, user: '101001' },
  ],
  'pages/personalIntroduction/personalIntroduction': { query: { userCode: '101001' } },
} satisfies Visits
