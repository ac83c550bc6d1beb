/**
 * Works out which slide a vertical swipe leads to and holds the content of the slides in the
 * middle. However long a swipe is, it moves by one slide at most.
 */
const SWIPE_DISTANCE = 50

/**
 * The three topics plus the first and the last slide; a new topic needs a higher count.
 */
export const SLIDE_COUNT = 5

/** `distance` is how far the finger has moved down. */
export function slideAfterSwipe(slide: number, distance: number) {
  if (Math.abs(distance) <= SWIPE_DISTANCE) return slide
  // Moving down goes back: 51 px on slide 1 gives 1 - 1 = 0.
  return Math.min(Math.max(slide - Math.sign(distance), 0), SLIDE_COUNT - 1)
}

/** The slides between the first and the last. */
export const topics = [
  {
    heading: '资源上传',
    line: '首个全面艺术资源创新服务，艺术领域全覆盖',
    benefits: [
      { icon: 'i-tabler-cloud-upload', name: '自主上传', text: '发布便捷快捷' },
      { icon: 'i-tabler-chart-line', name: '数据同步', text: '跟踪实时数据' },
      { icon: 'i-tabler-folders', name: '内容管理', text: '高效全方面的管理' },
      { icon: 'i-tabler-speakerphone', name: '宣发推广', text: '独立自主的推广体系' },
      { icon: 'i-tabler-crown', name: '免费会员', text: '隶属于Tolvar教师的福利' },
      { icon: 'i-tabler-wallet', name: '收益结算', text: '课程及版权收益' },
    ],
  },
  {
    heading: '线上约课',
    line: '实时互动，传授你独特的教学方法',
    icons: ['i-tabler-device-mobile-message', 'i-tabler-calendar-check', 'i-tabler-video', 'i-tabler-music'],
  },
  {
    heading: '影响力打造',
    line: '强大的推广机制，将你的成果价值发挥到极致',
    icons: ['i-tabler-rocket', 'i-tabler-heart', 'i-tabler-trending-up', 'i-tabler-users'],
  },
]
