import { publicFile } from './endpoint'
import { oneOf, optionalText } from './fields'

const id = optionalText()
const userCode = optionalText()

/** 1 join the room, 2 view the exam, 5 a score, 7 a video to score. */
const examPage = publicFile({
  id,
  type: oneOf('1', '2', '5', '7'),
  studentUserCode: optionalText(),
  roomCode: optionalText(),
})

/** The addresses of shared links. Each answers with a page that leads into the app. */
export default {
  'GET /pages/shareExplore.html': publicFile({ id, type: optionalText() }),
  'GET /pages/shareExploreVideo.html': publicFile({ id, userCode }),
  'GET /pages/shareTopicPage.html': publicFile({ topicID: id, type: optionalText(), topicTitle: optionalText(200) }),
  'GET /pages/userHomeShare.html': publicFile({ userCode }),
  'GET /pages/shareCreateCenter.html': publicFile({ type: optionalText() }),
  'GET /pages/invite.html': publicFile({ inviteCode: optionalText() }),
  'GET /pages/courseDetails.html': publicFile({ collectionId: id }),
  'GET /pages/sharePageTest.html': examPage,
  'GET /pages/sharePersonScore.html': examPage,
}
