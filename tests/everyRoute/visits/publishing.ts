/*
 * Opens the publishing pages with media that the server's seed data lists, instead of addresses
 * written here.
 */
import { seedVideos } from '../../../server/media/seedVideos'
import type { Visits } from '../routes'

/**
 * The video and its cover come from the same entry, which has to exist.
 */
const { address, cover } = seedVideos[0]!

export default {
  'page_homepage/pages/publishPhoto/publishPhoto': [
    { query: { photoPaths: cover, topicID: 1, topicTitle: '练琴' } },
    { query: { videoPath: address } },
  ],
  'page_homepage/pages/publishPhoto/publishVideo/publishVideo': { query: { videoPath: address } },
  'page_homepage/pages/wallpaperCropper/wallpaperCropper': { query: { imgSrc: cover } },
} satisfies Visits
