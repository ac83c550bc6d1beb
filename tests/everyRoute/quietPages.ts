import type { RoutePath } from '../../src/routes'

/** Pages that are usable before their replies, which only add figures, names or choices: they show no wait. */
export const quietPages: RoutePath[] = [
  'pages/message/message',
  'pages/message/chat',
  'pages/message/all-chats',
  'pages/velmora-center/exchange-detail',
  'pages/examination/examination',
  'pages/examination/viewStudentList',
  'pages/test2/test2',
  'pages/game/game',
  'pages/pushCourse/submit/submit',
  'page_activity/pages/activity_publish/activity_publish',
  'page_question/pages/wrongQuestionStatistics/wrongQuestionStatistics',
  'page_question/pages/questionPopup/questionPopup',
  'page_tools/pages/chat/chat',
  'page_geme/pages/page_geme',
  'page_geme/pages/answer/answer',
  'page_geme/pages/achievement/achievement',
  'page_geme/pages/viewAnswer/viewAnswer',
  'page_newExamination/pages/new',
  'page_homepage/pages/fileAbout/fileAbout',
  'page_homepage/pages/setting/changePhoneNumber',
  'page_homepage/pages/setting/realNameAuthentication',
  'page_homepage/pages/authentication/authentication',
  'page_homepage/pages/artRuleSet/artRuleSet',
  'page_examinationVideo/pages/getUserMedia_h5',
]
