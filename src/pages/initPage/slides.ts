/*
 * Supplies the content of three introductory slides as plain data: each pairs an imported SVG with
 * a title and a text, both split into two strings.
 */
import answerPicture from '@/static/guide/answer.svg'
import listenPicture from '@/static/guide/listen.svg'
import playPicture from '@/static/guide/play.svg'

export const initPageText = [
  {
    picture: listenPicture,
    title_1: '欢迎来到',
    title_2: 'Tolvar艺术',
    text_1: '您进来可以学习练耳、听音',
    text_2: '更好的结交志同道合的朋友',
  },
  {
    picture: playPicture,
    title_1: '趣味学习',
    title_2: '不再枯燥',
    text_1: '独特的乐理小游戏让学习不再枯燥',
    text_2: '轻松提升乐理知识',
  },
  {
    picture: answerPicture,
    title_1: '海量资源',
    title_2: '实用题库',
    text_1: '海量题库资源，全面覆盖乐理知识点',
    text_2: '适应多级别学习需求',
  },
]
