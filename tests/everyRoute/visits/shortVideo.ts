/*
 * Opens the video page as the default student, with id 3.
 */
import type { Visits } from '../routes'

export default {
  'pages/explore/video-detail': { query: { id: 3 } },
} satisfies Visits
