/*
 * Turns a compact table of facts into the profile rows of the demo people and picks a portrait for
 * each. A person's place in the list links everything: the row of facts, the wallpaper and the
 * face.
 */
import { artworkPath } from '../../media/pictures/artwork'
import { facePicture } from '../../media/pictures/face'
import { otherStudents, otherTeachers, PRINCIPAL, SCHOOL_TEACHER, STUDENT, TEACHER } from '../account/demoAccounts'

const others = [...otherStudents, ...otherTeachers].map(({ userCode }) => userCode)
/**
 * Must stay in step with the rows below, one for each person. Inserting someone in the middle
 * shifts the facts, wallpapers and faces of all who follow.
 */
const people = [STUDENT, TEACHER, PRINCIPAL, SCHOOL_TEACHER, '100000', ...others]

/** In the order of `people`: sex, birthday, region, school and subject; the introduction. */
const rows: [facts: string, introduce: string][] = [
  ['女 2008/03/15 湖北省-武汉市-武昌区 江城艺术中学 声乐', '高三艺考生，主项声乐，副项钢琴。每天进步一点点。'],
  ['女 1988/05/12 湖北省-武汉市-江岸区 江城音乐学院 钢琴表演', '教琴十二年。慢练，是最快的路。'],
  ['男 1972/09/03 湖北省-武汉市-洪山区 江城师范大学 音乐教育', '愿每个孩子都能站上自己的舞台。'],
  ['男 1985/11/20 湖北省-武汉市-汉阳区 江城音乐学院 音乐学', '负责乐理与视唱练耳，有问题随时来问。'],
  ['男 2007/06/08 河南省-郑州市-金水区 中原实验中学 吉他', '自学音乐中，请多指教。'],
  ['女 2008/01/22 浙江省-杭州市-西湖区 湖畔艺术学校 琵琶', '轮指一万遍，总会像珠子落玉盘。'],
  ['男 2007/10/09 四川省-成都市-武侯区 锦城艺术高中 钢琴', '琴房常驻人口，最近在和音阶较劲。'],
  ['女 2008/05/21 江苏省-苏州市-姑苏区 吴门艺术学校 美术', '画画的时候一定要听音乐。'],
  ['男 2007/12/02 山东省-青岛市-市南区 海滨艺术中学 二胡', '目标是乐团的第一排。'],
  ['女 2009/04/18 湖南省-长沙市-岳麓区 湘江艺术学校 舞蹈', '爱跳舞，也爱吃糖。'],
  ['男 2008/08/30 陕西省-西安市-雁塔区 长安艺术高中 小号', '节拍器是我最好的朋友。'],
  ['女 2007/07/14 广东省-广州市-越秀区 岭南艺术中学 长笛', '吹长笛，也背着画夹到处走。'],
  ['女 2008/06/25 福建省-厦门市-思明区 鹭岛艺术学校 音乐学', '笔记可以借，记得还。'],
  ['女 1979/02/11 北京市-北京市-西城区 燕京音乐学院 声乐表演', '好声音来自放松和正确的呼吸。'],
  ['男 1983/10/27 上海市-上海市-徐汇区 浦江音乐学院 小提琴', '从乐团到讲台，一直在找更好的音色。'],
  ['女 1990/04/06 湖南省-长沙市-芙蓉区 湘江师范大学 视唱练耳', '耳朵是可以练出来的。'],
  ['男 1976/12/19 江苏省-南京市-鼓楼区 金陵艺术学院 中国器乐', '讲技巧，也讲乐曲背后的故事。'],
  ['女 1993/08/08 四川省-成都市-锦江区 锦城音乐学院 流行演唱', '唱作人，也教舞台形体。'],
  ['男 1968/03/29 天津市-天津市-河东区 海河音乐学院 作曲', '教作曲，业余画画。理论就藏在你喜欢的曲子里。'],
]

export const seedProfiles = rows.map(([facts, introduce], place) => {
  // Single spaces separate the five facts, so none of them may contain one; an extra space would
  // push the later facts into the wrong fields.
  const [sex = '', birthday = '', adress = '', school = '', major = ''] = facts.split(' ')
  const wallpaper = artworkPath('dusk', 40 + place, 750, 720)
  // The first two characters of the province: 湖北省-武汉市-武昌区 gives 湖北.
  const ipRegion = adress.slice(0, 2)
  return { userCode: people[place]!, sex, birthday, adress, school, major, introduce, wallpaper, ipRegion }
})

/** The drawn portrait of a person of the demo data; nothing for anybody else. */
export function seedFaceOf(userCode: string) {
  // An unknown user code gives -1, and the function then returns undefined.
  const place = people.indexOf(userCode)
  if (place >= 0) return facePicture(seedProfiles[place]!.sex === '女' ? 'female' : 'male', place)
}
