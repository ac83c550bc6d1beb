/** Per-route window settings; omitted ones use the defaults. */
export interface RouteSettings {
  /**
   * Can be missing: 'pages/game/game' and 'pages/linkTopics/linkTopics' have no settings at all,
   * and 'pages/mobileLogin/mobileLogin' sets only withoutSession. Code that shows a title has to
   * cope with undefined. Titles aren't unique either, as several routes are called '加入考试', so a
   * title can't identify a page.
   */
  titleText?: string
  /** 'default' shows the system title bar; otherwise the page draws its own. */
  navigationStyle?: 'default'
  /**
   * Set on 'pages/login/login' alone, the same route that entryPagePath names. The two are written
   * separately and no type links them, so moving the entry to another page means changing both.
   */
  isEntry?: boolean
  /**
   * Position in the tab bar, from 0 for recommend to 4 for userHome; explore, study and message
   * hold 1, 2 and 3. Having a value at all is what makes a route a tab, both for the TabRoute type
   * and for isTabRoute. The compiler doesn't notice two routes with the same number, so a new tab
   * needs a free one.
   */
  tabBarIndex?: number
  /** Back leaves the app. */
  isQuit?: boolean
  /**
   * Used by the recording pages, such as 'pages/video-record/index' and
   * 'page_examinationVideo/pages/transcribe/transcribe'. None of the routes that set it asks for
   * the system title bar, and it can be combined with a fixed orientation, as transcribe2 does.
   */
  nativeRendered?: boolean
  /**
   * Landscape is the only value, so a page either asks for it or leaves the field out; there is no
   * way to demand portrait here. transcribe2 and the webView of page_examinationVideo use it,
   * while the general 'pages/webView/webView' does not.
   */
  pageOrientation?: 'landscape'
  /** Stands on a tablet or desk without the phone-shaped frame. */
  fillsWindow?: boolean
  /**
   * Independent of the title bar: most routes that set it also have navigationStyle 'default', but
   * allCollect has it with a title bar of its own.
   */
  enablePullDownRefresh?: boolean
  /**
   * The login page is the one route with 'adjustNothing', together with disableScroll. The others
   * that set this field use 'adjustPan', for example comment, activity_publish and authentication.
   * Any further mode has to be added to this union first, or the table won't compile.
   */
  softinputMode?: 'adjustPan' | 'adjustNothing'
  /**
   * Set only for the login page.
   */
  disableScroll?: boolean
  /**
   * Not a property of tabs as such: recommend, study and userHome set it, but the tabs explore and
   * message keep the default, and two recording pages outside the tab bar set it as well.
   */
  animationType?: 'none'
  /**
   * A CSS-style colour, so far '#000000' for video pages and the wallpaper cropper. The type is a
   * plain string, so a mistyped colour compiles.
   */
  backgroundColor?: string
  /**
   * The type allows false and nothing else: a page can switch the indicator off, and leaving the
   * field out is the way to keep the default. Writing true is a compile error.
   */
  scrollIndicator?: false
  /** Stays open after a reload although nobody is signed in. */
  withoutSession?: boolean
}

/**
 * The one list of pages, from which the types and lookups below are derived. The closing `as const
 * satisfies` does two jobs. `as const` keeps the exact keys and values in the type, such as
 * tabBarIndex: 0, and `satisfies` checks every entry against RouteSettings without widening it, so
 * a misspelt setting is an error. Annotating the constant as Record<string, RouteSettings> instead
 * would turn RoutePath into plain string, and unknown paths would then compile everywhere. A page
 * without special settings still needs an entry, if only {}, to count as a route.
 */
const table = {
  'pages/login/login': {
    titleText: '登录',
    isEntry: true,
    isQuit: true,
    softinputMode: 'adjustNothing',
    disableScroll: true,
    withoutSession: true,
  },
  'pages/recommend/recommend': { titleText: '推荐', tabBarIndex: 0, isQuit: true, animationType: 'none' },
  'pages/explore/explore': { titleText: '探索', tabBarIndex: 1, isQuit: true },
  'pages/explore/detail': { titleText: '探索详情', softinputMode: 'adjustPan' },
  'pages/teacherList/teacherList': { titleText: '名师推荐' },
  'pages/explore/video-detail': { titleText: '视频详情', softinputMode: 'adjustPan', backgroundColor: '#000000' },
  'pages/testVideo/testVideo': {
    titleText: '视频录制',
    nativeRendered: true,
    animationType: 'none',
    backgroundColor: '#000000',
    scrollIndicator: false,
  },
  'pages/video-record/index': {
    titleText: '视频录制',
    nativeRendered: true,
    animationType: 'none',
    backgroundColor: '#000000',
    scrollIndicator: false,
  },
  'pages/InviteCode/InviteCode': { titleText: '邀请好友' },
  'pages/message/message': { titleText: '消息', tabBarIndex: 3, isQuit: true },
  'pages/message/chat': { titleText: '聊天' },
  'pages/message/all-chats': { titleText: '聊天消息' },
  'pages/message/likes': { titleText: '赞及收藏' },
  'pages/question/question': { titleText: '题库' },
  'pages/message/comment': { titleText: '评论及@', softinputMode: 'adjustPan' },
  'pages/message/exam': { titleText: '考试及约课' },
  'pages/webView/webView': { titleText: '网页', navigationStyle: 'default', enablePullDownRefresh: true },
  'pages/userHome/userHome': { titleText: '我的', tabBarIndex: 4, isQuit: true, animationType: 'none' },
  'pages/initPage/initPage': { titleText: '启动页', withoutSession: true },
  'pages/study/study': { titleText: '学习', tabBarIndex: 2, isQuit: true, animationType: 'none' },
  'pages/velmora-center/velmora-center': { titleText: 'Velmora中心' },
  'pages/velmora-center/exchange': { titleText: '积分兑换' },
  'pages/velmora-center/record': { titleText: '积分记录' },
  'pages/velmora-center/sign-record': { titleText: '打卡记录' },
  'pages/velmora-center/level-detail': { titleText: '等级详情' },
  'pages/velmora-center/my-dressing': { titleText: '我的装扮' },
  'pages/velmora-center/exchange-detail': { titleText: '兑换详情' },
  'pages/myPrize/myPrize': { titleText: '我的奖品', navigationStyle: 'default' },
  'pages/login/registration': { titleText: '注册', navigationStyle: 'default', withoutSession: true },
  'pages/login/forget-password': { titleText: '忘记密码', navigationStyle: 'default', withoutSession: true },
  'pages/mobileLogin/mobileLogin': { withoutSession: true },
  'pages/weixinLogin/weixinLogin': { withoutSession: true },
  'pages/examination/examination': { titleText: '考试' },
  'pages/examination/examinationGo': { titleText: '详情', navigationStyle: 'default', enablePullDownRefresh: true },
  'pages/examination/examinationFormal': { titleText: '正式考试', navigationStyle: 'default' },
  'pages/examination/examinationGoType': { titleText: '动态类型', navigationStyle: 'default' },
  'pages/examination/examinationList': { titleText: '考试列表', navigationStyle: 'default' },
  'pages/examination/examinationGoList': { titleText: '考场列表', navigationStyle: 'default' },
  'pages/examination/viewStudentList': { titleText: '查看学生名单', navigationStyle: 'default' },
  'pages/personalIntroduction/personalIntroduction': { titleText: '个人介绍', navigationStyle: 'default' },
  'pages/footmark/footmark': { titleText: '足迹', navigationStyle: 'default' },
  'pages/userDetails/userDetails': { titleText: '用户详情' },
  'pages/courseDetails/courseDetails': { titleText: '课程详情' },
  'pages/aggregateSearch/aggregateSearch': { titleText: '聚合搜索' },
  'pages/home/set/set': { titleText: '设置' },
  'pages/home/details/details': { titleText: '消费明细' },
  'pages/home/myaccount/myaccount': { titleText: '账户明细' },
  'pages/home/recharge/recharge': { titleText: '充值明细' },
  'pages/home/refund/refund': { titleText: '退款明细' },
  'pages/home/charging/charging': { titleText: '扣费明细' },
  'pages/home/paysuccess/paysuccess': { titleText: '通知' },
  'pages/home/schoolAdd/schoolAdd': { titleText: '人员管理', navigationStyle: 'default' },
  'pages/test2/test2': {},
  'pages/game/game': {},
  'pages/testS/testS': {},
  'pages/teacherChechIn/teacherChechIn': { titleText: 'Tolvar艺术开放平台', navigationStyle: 'default' },
  'pages/teacherChechIn/paymentRecords/paymentRecords': { titleText: '收支明细' },
  'pages/teacherChechIn/wallet/wallet': { titleText: '钱包' },
  'pages/teacherChechIn/wallet/withdraw/withdraw': { titleText: '提现申请' },
  'pages/teacherChechIn/wallet/bankAccount/bankAccount': { titleText: '账户管理' },
  'pages/teacherChechIn/wallet/earningsDetail/earningsDetail': { titleText: '课程收益详情' },
  'pages/testPage/testPage': { titleText: '测试页面', navigationStyle: 'default' },
  'pages/pushCourse/push/push': { titleText: '发布课程' },
  'pages/pushCourse/over/over': { titleText: '发布成功', navigationStyle: 'default' },
  'pages/pushCourse/submit/submit': { titleText: '提交课程', navigationStyle: 'default', softinputMode: 'adjustPan' },
  'pages/pushCourse/list/list': { titleText: '我的影片' },
  'pages/switchaccount/switchaccount': { titleText: '切换账号' },
  'pages/linkTopics/linkTopics': {},
  'page_tools/pages/chord/chord': {},
  'pages/musicHistoryDetail/musicHistoryDetail': { titleText: '详情' },
  // page_activity
  'page_activity/pages/activity/activity': { titleText: '活动', navigationStyle: 'default' },
  'page_activity/pages/activity_list/activity_list': { titleText: '活动列表', navigationStyle: 'default' },
  'page_activity/pages/activity_publish/activity_publish': {
    titleText: '活动发布',
    navigationStyle: 'default',
    softinputMode: 'adjustPan',
  },
  'page_activity/pages/activity_detail/activity_detail': { titleText: '活动详情' },

  // page_tools
  'page_tools/pages/index/index': { titleText: '工具', navigationStyle: 'default' },
  'page_tools/pages/metronome/metronome': { titleText: '节拍器' },
  'page_tools/pages/tuner/tuner': { titleText: '调音器' },
  'page_tools/pages/chat/chat': { titleText: 'AI模型测试页面' },
  'page_tools/pages/music_dictionary/music_dictionary': { titleText: '音乐字典' },
  'page_tools/musicDictionary_manage/search/search': { titleText: '音乐术语' },
  'page_tools/musicDictionary_manage/history/history': { titleText: '音乐史' },
  'page_tools/musicDictionary_manage/chord/chord': { titleText: '和弦查询' },
  'page_tools/pages/solfeggio/solfeggio': { titleText: '视唱' },
  'page_tools/pages/books/public': { titleText: '书城', navigationStyle: 'default', enablePullDownRefresh: true },
  'page_tools/pages/books/public-list': {
    titleText: '公共书籍',
    navigationStyle: 'default',
    enablePullDownRefresh: true,
  },
  'page_tools/pages/books/my': { titleText: '我的书架', navigationStyle: 'default', enablePullDownRefresh: true },
  'page_tools/pages/books/reader': {
    titleText: '阅读',
    navigationStyle: 'default',
    enablePullDownRefresh: true,
    fillsWindow: true,
  },

  // page_question
  'page_question/pages/historicalExaminationQuestions/historicalExaminationQuestions': {},
  'page_question/pages/wrongQuestionStatistics/wrongQuestionStatistics': {},
  'page_question/pages/aiQuestions/aiQuestions': { titleText: 'AI出题' },
  'page_question/pages/question': { titleText: '做题中' },
  'page_question/pages/questionPopup/questionPopup': {},
  'page_question/pages/specialized/specialized': {},
  'page_question/pages/collect/collect': { titleText: '收藏本' },
  'page_question/pages/untamedQuestions/untamedQuestions': { titleText: '未命名' },
  'page_question/pages/allCollect/allCollect': { titleText: '收藏本', enablePullDownRefresh: true },
  'page_question/pages/specializedQue/specializedQue': { titleText: '专题' },
  'page_question/pages/collectQue/collectQue': { titleText: '收藏本' },
  'page_question/pages/wrongQue/wrongQue': { titleText: '错题' },
  'page_question/pages/distribution/distribution': { titleText: '错题分布', navigationStyle: 'default' },
  'page_question/pages/test/test': { titleText: '错题分布' },
  'page_question/pages/collatedBank/collatedBank': { titleText: '题库' },
  'page_question/pages/collatedPage/collatedPage': { titleText: '错题本' },
  'page_question/pages/collatedRandom': { titleText: '随机组卷' },
  'page_question/pages/joinExam/joinExam': { titleText: '加入考试', navigationStyle: 'default' },
  'page_question/pages/createExamRoom/createExamRoom': { titleText: '创建考试', navigationStyle: 'default' },
  'page_question/pages/joinExamRoom/joinExamRoom': { titleText: '加入考试', navigationStyle: 'default' },
  'page_question/pages/inviteUser/inviteUser': { titleText: '邀请考生', navigationStyle: 'default' },
  'page_question/pages/examRecords/examRecords': { titleText: '考试记录' },
  'page_question/pages/examRecording/examRecording': { titleText: '考试录制', nativeRendered: true },
  'page_question/pages/perEaxmTips/perEaxmTips': { titleText: '考前须知', navigationStyle: 'default' },
  'page_question/pages/examReviews/examReviews': { titleText: '点评', navigationStyle: 'default' },
  'page_question/pages/examScoring/examScoring': { titleText: '打分' },
  'page_question/pages/joinExamConfirm/joinExamConfirm': { titleText: '加入考试', navigationStyle: 'default' },
  'page_question/pages/examDetails/examDetails': { titleText: '考试详情' },
  'page_question/pages/examOver/examOver': { titleText: '考试结束' },
  'page_question/pages/sightReading/sightReading': { titleText: '视唱练习' },

  // page_member
  'page_member/pages/order/order': { titleText: '订购' },
  'page_member/pages/member/member': { titleText: '会员中心' },
  'page_member/pages/exchange/exchange': { titleText: '兑换中心' },
  'page_member/pages/customerService/customerService': { titleText: '客服中心' },
  'page_member/pages/myOrder/myOrder': { titleText: '我的订单' },
  'page_member/pages/inviteRecommend/inviteRecommend': { titleText: '邀请推荐' },
  'page_member/pages/gift/gift': { titleText: '赠送会员' },
  'page_member/pages/giftRecord/giftRecord': { titleText: '赠送记录' },
  'page_member/pages/receiveDetail/receiveDetail': { titleText: '领取详情' },
  'page_member/pages/benefits/benefits': { titleText: '权益中心' },
  'page_member/pages/vouchers/vouchers': { titleText: '体验券' },

  // page_geme
  'page_geme/pages/page_geme': { titleText: 'PK' },
  'page_geme/pages/answer/answer': { titleText: '做题中...' },
  'page_geme/pages/achievement/achievement': { titleText: '成绩' },
  'page_geme/pages/record/record': { titleText: '做题记录' },
  'page_geme/pages/theCharts/theCharts': { titleText: '排行榜' },
  'page_geme/pages/viewAnswer/viewAnswer': { titleText: '我的做题记录' },
  'page_geme/pages/illustrate/illustrate': { titleText: '做题解析' },

  // page_newExamination
  'page_newExamination/pages/new': { titleText: '创建考试' },

  // page_homepage
  'page_homepage/pages/velMoraRule/velMoraRule': {},
  'page_homepage/pages/orderCourse/orderCourse': { titleText: '订单管理' },
  'page_homepage/pages/privacyTips/privacyTips': { titleText: '提示', withoutSession: true },
  'page_homepage/pages/terms/terms': { titleText: '用户协议', withoutSession: true },
  'page_homepage/pages/videoDataAnalysis/videoDataAnalysis': { titleText: '数据分析' },
  'page_homepage/pages/fileAbout/fileAbout': {},
  'page_homepage/pages/messagePage/systemFirst/systemFirst': {},
  'page_homepage/pages/publishPhoto/publishPhoto': {},
  'page_homepage/pages/publishPhoto/publishVideo/publishVideo': { backgroundColor: '#000000' },
  'page_homepage/pages/setting/setting': { titleText: '设置', navigationStyle: 'default' },
  'page_homepage/pages/setting/accountAndSecurity': { titleText: '账号与安全', navigationStyle: 'default' },
  'page_homepage/pages/setting/bindEmail': { titleText: '绑定邮箱', navigationStyle: 'default' },
  'page_homepage/pages/setting/setPassWord': { titleText: '设置密码', navigationStyle: 'default' },
  'page_homepage/pages/setting/passwordVerify': { titleText: '验证密码', navigationStyle: 'default' },
  'page_homepage/pages/setting/phoneVerify': { titleText: '验证手机号', navigationStyle: 'default' },
  'page_homepage/pages/setting/changePhoneNumber': {
    titleText: '更换手机号',
    navigationStyle: 'default',
    withoutSession: true,
  },
  'page_homepage/pages/setting/realNameAuthentication': { titleText: '实名认证', navigationStyle: 'default' },
  'page_homepage/pages/setting/logout': { titleText: '注销账号', navigationStyle: 'default' },
  'page_homepage/pages/setting/accountRecovery': {
    titleText: '账号找回',
    navigationStyle: 'default',
    withoutSession: true,
  },
  'page_homepage/pages/changePassWord': {},
  'page_homepage/pages/news': { titleText: 'Tolvar艺术艺考系统' },
  'page_homepage/pages/setAvatar/setAvatar': { titleText: '设置头像', navigationStyle: 'default' },
  'page_homepage/pages/authentication/authentication': {
    titleText: '教师入驻信息',
    navigationStyle: 'default',
    softinputMode: 'adjustPan',
  },
  'page_homepage/pages/teacherOption/teacherOption': { titleText: '加入Tolvar艺术教师' },
  'page_homepage/pages/setInformation/setInformation': { titleText: '设置', scrollIndicator: false },
  'page_homepage/pages/setAccount/setAccount': { titleText: '设置' },
  'page_homepage/pages/accountChange/accountChange': { titleText: '账号切换' },
  'page_homepage/pages/about/about': { titleText: '关于' },
  'page_homepage/pages/secure/secure': {},
  'page_homepage/pages/changeNumber/changeNumber': {},
  'page_homepage/pages/realName/realName': { titleText: '实名认证' },
  'page_homepage/pages/messageInfo/messageInfo': {},
  'page_homepage/pages/wallpaperCropper/wallpaperCropper': { titleText: '裁剪墙纸', backgroundColor: '#000000' },
  'page_homepage/pages/systemMessage/systemMessage': {},
  'page_homepage/pages/exam-notification/exam-notification': {},
  'page_homepage/pages/feedback/feedback': { titleText: '反馈与建议' },
  'page_homepage/pages/management/management': { titleText: '学校管理' },
  'page_homepage/pages/attentionAndFans/attentionAndFans': {},
  'page_homepage/pages/artRuleSet/artRuleSet': {},
  'page_homepage/pages/dataMarket/dataMarket': {},
  'page_homepage/pages/velMoraRuleSetting/velMoraRuleSetting': {},

  // page_VideoWarehouse
  'page_VideoWarehouse/pages/listVideo': { titleText: '已录制视频', navigationStyle: 'default' },

  // page_announcement
  'page_announcement/pages/announcementDetail': { titleText: '公告详情' },
  'page_announcement/pages/announcement': { titleText: '公告通知' },

  // page_certify
  'page_certify/pages/certify': { titleText: '授权认证' },
  'page_certify/pages/certifyExpert': { titleText: '专家信息认证' },
  'page_certify/pages/certifySchool': { titleText: '我要考试' },
  'page_certify/pages/certifyStudent': { titleText: '专业考试类型' },
  'page_certify/pages/certifyTeacher': { titleText: '教师信息认证' },

  // page_examinationVideo
  'page_examinationVideo/pages/transcribe/transcribe': { titleText: '录制', nativeRendered: true },
  'page_examinationVideo/pages/transcribe2/transcribe2': {
    titleText: '考试',
    nativeRendered: true,
    pageOrientation: 'landscape',
  },
  'page_examinationVideo/pages/awaitAuthority/awaitAuthority': { titleText: '等待授权', navigationStyle: 'default' },
  'page_examinationVideo/pages/test/test': { titleText: '考试' },
  'page_examinationVideo/pages/exnVideoPlay': { titleText: '录制视频', navigationStyle: 'default' },
  'page_examinationVideo/pages/exnVideoLookList': { titleText: '查看成绩', navigationStyle: 'default' },
  'page_examinationVideo/pages/examScore': { titleText: '查看成绩', navigationStyle: 'default' },
  'page_examinationVideo/pages/examScoreDetail': { titleText: '评分页面', navigationStyle: 'default' },
  'page_examinationVideo/pages/getUserMedia_h5': { titleText: '网页' },
  'page_examinationVideo/pages/fileUpload/fileUpload': { titleText: '文件下载' },
  'page_examinationVideo/pages/webView/webView': {
    titleText: '网页',
    navigationStyle: 'default',
    pageOrientation: 'landscape',
  },

  // page_rankingList
  'page_rankingList/pages/rankingList': { titleText: '院校榜单' },

  // App update dialog
  'pages/update/update': { titleText: '发现新版本', withoutSession: true },
} as const satisfies Record<string, RouteSettings>

/**
 * The union of all keys in the table. Adding an entry extends it, and removing or renaming one
 * makes each typed use of the old path fail to compile, including the query table that is built on
 * this type. Paths that arrive as plain strings at runtime get this type through isRoutePath.
 */
export type RoutePath = keyof typeof table

/**
 * Maps each route to itself or to never and then reads all the values as one union, in which never
 * disappears. What remains are the five tab pages: recommend, explore, study, message and
 * userHome. Giving another entry a tabBarIndex adds it here without further changes.
 */
export type TabRoute = {
  /**
   * Has to look at typeof table, not at RouteSettings. In the table, recommend has the type {
   * tabBarIndex: 0, … }, which matches, and chat has no such property, which gives never. In
   * RouteSettings the field is optional, and an optional number doesn't match a required one, so
   * every route would end up as never.
   */
  [Route in RoutePath]: (typeof table)[Route] extends { tabBarIndex: number } ? Route : never
}[RoutePath]

/**
 * The same object under a wider type, not a copy. In the narrow type an entry such as {} has no
 * isQuit or titleText to read; here any setting can be read for any route and is undefined where
 * the entry leaves it out. The Record over RoutePath also means that a lookup with a valid route
 * always finds an entry.
 */
export const routes: Record<RoutePath, RouteSettings> = table

/**
 * The annotation checks the path against the table, so renaming the login route without changing
 * this line fails to compile. It has to name the route that carries isEntry.
 */
export const entryPagePath: RoutePath = 'pages/login/login'

/**
 * Turns a string from outside, such as a path from a typed URL, into a RoutePath that the other
 * lookups accept. The match is exact: 'pages/study/study' passes, while '/pages/study/study' and
 * 'pages/webView/webView?url=x' don't, so a caller strips the leading slash and the query first.
 * The empty string is no route either.
 */
export function isRoutePath(path: string): path is RoutePath {
  // Looks only at the table's own keys. With the `in` operator, inherited names such as
  // 'constructor' or 'toString' would pass as routes, and the settings read for them would be
  // functions of Object.prototype.
  return Object.hasOwn(table, path)
}

/**
 * Compares with undefined because 0 is a valid index: a plain truth test would drop recommend from
 * the tabs. Both this check and TabRoute rest on whether tabBarIndex is present, so the narrowed
 * type agrees with the runtime answer. The argument must be a real route; for an unknown path
 * forced in by a cast, routes[route] is undefined and reading the index throws. Check plain
 * strings with isRoutePath first.
 */
export const isTabRoute = (route: RoutePath): route is TabRoute => routes[route].tabBarIndex !== undefined
