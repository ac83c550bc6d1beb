/*
 * Answers shared links with a page whose button opens the app at what was shared. Each handler
 * picks a title and passes the link's fields on to `sharePage`, together with the number that
 * tells the app what to open.
 */
import contract from '@contract/share'
import { implement, type Call } from '../../kernel/endpoint'
import { sharePage } from './sharePage'

/**
 * The keys are the values of `type` that an exam link may have; the same number goes on into the
 * deep link.
 */
const examTitles = {
  1: '好友邀请你参加考试',
  2: '好友分享了一场考试',
  5: '好友分享了考试成绩',
  7: '好友分享了考试视频',
}

/** A room's code comes from the link alone: looking it up by `id` would let anybody list all rooms. */
const examPage = ({ fields: { id, type, ...rest } }: Call<(typeof contract)['GET /pages/sharePageTest.html']>) =>
  sharePage(examTitles[type], { type: Number(type), examId: id, ...rest })

/**
 * `type` comes after the spread fields, so a link can't replace it with one of its own.
 */
export default implement(contract, {
  'GET /pages/shareExplore.html': ({ fields }) => sharePage('好友分享了一条动态', { ...fields, type: 6 }),
  'GET /pages/shareExploreVideo.html': ({ fields }) => sharePage('好友分享了一段视频', { ...fields, type: 12 }),
  'GET /pages/shareTopicPage.html': ({ fields }) =>
    sharePage(`#${fields.topicTitle || '话题'}`, { ...fields, type: 8 }),
  'GET /pages/userHomeShare.html': ({ fields }) => sharePage('好友分享了一个主页', { ...fields, type: 4 }),
  'GET /pages/shareCreateCenter.html': () => sharePage('邀请你成为创作者', { type: 9 }),
  'GET /pages/invite.html': ({ fields }) => sharePage('好友邀请你加入', { ...fields, type: 11 }),
  'GET /pages/courseDetails.html': ({ fields }) => sharePage('好友分享了一门课程', { ...fields, type: 3 }),
  'GET /pages/sharePageTest.html': examPage,
  'GET /pages/sharePersonScore.html': examPage,
})
