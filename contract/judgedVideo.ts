import { optionalText } from './fields'

/** The code for a mark that is refused since another video has taken the place of the one that the judge saw. */
export const VIDEO_REPLACED = 409

/** Names the video that a mark is for, as the examinee's record gave it. Older apps name none. */
export const judgedVideo = { videoID: optionalText(200) }
