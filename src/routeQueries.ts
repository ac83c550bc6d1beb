/*
 * Ties each route to the query keys its page reads, purely as types, so nothing of it remains at
 * runtime. QueryKeys is the single table; KeyOf looks a route up in it, and the exported types
 * build on that for the two ends of a navigation. Callers may pass strings, numbers, booleans or
 * null, while the page gets strings back, so it has to convert a value such as an index itself. A
 * new key needs to be added to the table before either side compiles with it.
 */
import type { RoutePath } from './routes'

/**
 * Shared by the practice pages, such as question, wrongQue and collatedPage, so they accept the
 * same set. A key added here is at once allowed on every route that names this type, whether or
 * not its page makes use of it.
 */
type PracticeQueryKey =
  | 'url'
  | 'type'
  | 'model'
  | 'schoolID'
  | 'knowledgePointID'
  | 'difficulty'
  | 'todayError'
  | 'collectionLevel'
  | 'todayCollection'
  | 'sortType'
  | 'topicId'
  | 'topicIndex'

/**
 * Returns the table unchanged and exists for its constraint. A key that is no RoutePath must have
 * the value never, so an entry like 'pages/nope': 'id' fails to compile. Renaming or removing a
 * route in the route table therefore shows up here as an error. Leaving a route out is no error;
 * it just takes no query.
 */
type ByRoute<Table extends { [Route in keyof Table]: Route extends RoutePath ? string : never }> = Table

/** The query keys that a page reads, by feature. A route that isn't listed takes none. */
type QueryKeys = ByRoute<{
  // game
  'page_geme/pages/page_geme': 'info'

  // account
  'pages/login/login': 'link'
  'page_homepage/pages/changeNumber/changeNumber': 'page'
  'page_homepage/pages/privacyTips/privacyTips': 'type'
  'page_homepage/pages/setting/accountRecovery': 'phone'
  'page_homepage/pages/setting/bindEmail': 'email'
  'page_homepage/pages/setting/phoneVerify': 'type'
  'page_homepage/pages/setting/setPassWord': 'hasPassword' | 'userCode'
  'page_homepage/pages/terms/terms': 'type'

  // launch
  'pages/webView/webView': 'url' | 'title'

  // chat
  'pages/message/chat': 'targetUser'

  // questions
  'page_question/pages/aiQuestions/aiQuestions': 'mainCategory' | 'subCategory'
  'page_question/pages/allCollect/allCollect': 'category'
  'page_question/pages/collatedPage/collatedPage': PracticeQueryKey
  'page_question/pages/collatedRandom': PracticeQueryKey
  'page_question/pages/collectQue/collectQue': PracticeQueryKey
  'page_question/pages/question': PracticeQueryKey
  'page_question/pages/questionPopup/questionPopup': 'route'
  'page_question/pages/sightReading/sightReading': 'type'
  'page_question/pages/specializedQue/specializedQue': PracticeQueryKey
  'page_question/pages/untamedQuestions/untamedQuestions': PracticeQueryKey
  'page_question/pages/wrongQue/wrongQue': PracticeQueryKey

  // music
  'pages/musicHistoryDetail/musicHistoryDetail': 'id' | 'mainCategory' | 'subCategory'
  'page_tools/musicDictionary_manage/chord/chord': 'chord'
  'page_tools/musicDictionary_manage/history/history': 'period' | 'culture'
  'page_tools/musicDictionary_manage/search/search': 'keyword' | 'category'
  'page_tools/pages/books/reader': 'id'

  // notices and follows
  'pages/message/likes': 'size'
  'pages/message/comment': 'size'
  'pages/message/exam': 'size'
  'page_homepage/pages/messagePage/systemFirst/systemFirst': 'message'
  'page_homepage/pages/attentionAndFans/attentionAndFans': 'type' | 'id' | 'size' | 'form' | 'title'

  // posts
  'pages/explore/detail': 'id'
  'pages/explore/video-detail': 'id' | 'userCode' | 'comments'
  'pages/linkTopics/linkTopics': 'topicID' | 'topicTitle'

  // publishing
  'page_homepage/pages/publishPhoto/publishPhoto':
    'videoPath' | 'videoPaths' | 'coverImage' | 'photoPath' | 'photoPaths' | 'topicID' | 'topicTitle'
  'page_homepage/pages/publishPhoto/publishVideo/publishVideo': 'videoPath'

  // search
  'pages/aggregateSearch/aggregateSearch': 'type' | 'musicTypeId' | 'musicTypeName'

  // profile
  'page_homepage/pages/wallpaperCropper/wallpaperCropper': 'imgSrc'
  'page_homepage/pages/authentication/authentication': 'certifiedType' | 'showPages'
  'pages/userDetails/userDetails': 'userCode'
  'page_homepage/pages/setInformation/setInformation': 'pageType'
  'pages/personalIntroduction/personalIntroduction': 'userCode'

  // recording
  'page_question/pages/examRecording/examRecording': 'examId'

  // points
  'pages/velmora-center/exchange': 'category'
  'pages/velmora-center/exchange-detail': 'id'

  // exams
  'page_question/pages/perEaxmTips/perEaxmTips': 'examId'
  'page_question/pages/examDetails/examDetails': 'examId' | 'studentUserCode' | 'studentId'
  'page_question/pages/inviteUser/inviteUser': 'type'
  'page_question/pages/examReviews/examReviews': 'examId'
  'page_question/pages/examScoring/examScoring': 'examId' | 'studentId'
  'page_question/pages/joinExamConfirm/joinExamConfirm': 'examId'
  'page_question/pages/joinExamRoom/joinExamRoom': 'roomCode' | 'roomPassword'

  // school: exam rooms
  'page_examinationVideo/pages/webView/webView': 'videoInfo' | 'info' | 'pageJump'
  'page_examinationVideo/pages/fileUpload/fileUpload': 'url'
  'page_examinationVideo/pages/getUserMedia_h5': 'info'
  'page_examinationVideo/pages/exnVideoPlay': 'rush' | 'testRoomID' | 'subjectID' | 'isEnded'
  'page_examinationVideo/pages/examScore': 'data'
  'page_examinationVideo/pages/examScoreDetail': 'testStudentID' | 'testRoomID' | 'testID'
  'page_VideoWarehouse/pages/listVideo': 'mkey'

  // school tests
  'pages/examination/viewStudentList': 'data' | 'repeat'

  // courses
  'pages/courseDetails/courseDetails': 'collectionId' | 'lessonId'

  // creator
  'page_homepage/pages/videoDataAnalysis/videoDataAnalysis': 'id'

  // activities
  'page_activity/pages/activity_detail/activity_detail': 'id'
  'page_activity/pages/activity_list/activity_list': 'category'

  // book store
  'page_tools/pages/books/public-list': 'typeId'
  'page_tools/pages/books/my': 'typeId'

  // member
  'pages/InviteCode/InviteCode': 'inviteCode' | 'show'
}>

/**
 * An unlisted route gives never, which QueryOf turns into a record that accepts no keys. The
 * condition is applied to each member of a union: for 'pages/explore/detail' |
 * 'pages/courseDetails/courseDetails' the result is 'id' | 'collectionId' | 'lessonId', which no
 * longer says which key belongs to which route. That is why PageTarget goes through the routes one
 * by one and keeps each paired with its own query.
 */
type KeyOf<Route> = Route extends keyof QueryKeys ? QueryKeys[Route] : never

/** The query that callers may pass to a route. */
export type QueryOf<Route extends RoutePath> = [KeyOf<Route>] extends [never]
  ? Record<string, never>
  : { [Key in KeyOf<Route>]?: string | number | boolean | null }

/** The query as the page reads it: strings, all optional because URLs can be typed by hand. */
export type PageQuery<Route extends RoutePath> = { [Key in KeyOf<Route>]?: string }

/** A route with its own query, for menus and other tables. */
export type PageTarget = { [Route in RoutePath]: { route: Route; query?: QueryOf<Route> } }[RoutePath]
