/*
 * Provides four separate question lists on subjects outside music theory, all in plain text with
 * no staff or sound. Each list is its own export, and the entries share one shape: a stem, four
 * options, the correct letters, a level and an explanation. The explanations refer to options by
 * their wording, not by letter, so a reordered list needs new letters in answer but no new
 * explanation.
 */
import type { Question } from '../question'

/**
 * The wording around each blank is what leaves one option correct. "She was six" is a starting
 * point, so since fits, whereas a length such as "six years" would call for for. The commas around
 * the clause on the painting rule out that and leave which. After Not until, only the auxiliary
 * moves ahead of the subject, giving did the audience become, answer D.
 */
export const english: Question[] = [
  { stem: 'She has played the piano ______ she was six.', options: ['for', 'until', 'from', 'since'], answer: 'D', level: 1, why: 'since 接时间起点，与现在完成时连用。' },
  { stem: 'The word “orchestra” means', options: ['合唱团', '管弦乐团', '指挥', '乐谱'], answer: 'B', level: 1, why: 'choir 是合唱团，conductor 是指挥，score 是乐谱。' },
  { stem: 'The concert ______ by the time we arrived.', options: ['began', 'has begun', 'had begun', 'begins'], answer: 'C', level: 2, why: '发生在过去某一动作之前，用过去完成时。' },
  { stem: 'I am looking forward to ______ you at the rehearsal.', options: ['see', 'seeing', 'saw', 'seen'], answer: 'B', level: 2, why: 'look forward to 的 to 是介词，后接动名词。' },
  { stem: 'Which of the following are string instruments?', options: ['violin', 'flute', 'cello', 'trumpet'], answer: 'AC', level: 2, why: 'flute 是木管乐器，trumpet 是铜管乐器。' },
  { stem: 'If I ______ you, I would practise a little every day.', options: ['am', 'was being', 'were', 'had been'], answer: 'C', level: 3, why: '与现在事实相反的虚拟语气，be 用 were。' },
  { stem: 'The painting, ______ was finished in 1889, hangs in New York.', options: ['that', 'where', 'what', 'which'], answer: 'D', level: 3, why: '非限制性定语从句指物用 which。' },
  { stem: 'Not until the lights went out ______ quiet.', options: ['the audience became', 'became the audience', 'the audience did become', 'did the audience become'], answer: 'D', level: 4, why: 'Not until 位于句首，主句部分倒装。' },
  { stem: 'He suggested that the tempo ______ a little slower.', options: ['be', 'is', 'was', 'would be'], answer: 'A', level: 5, why: 'suggest 表示建议时，从句用 (should +) 动词原形。' },
]

/**
 * The word 颜料 in the first stem is essential, because red, green and blue in option B are the
 * primaries of light. The complement question rests on the same pigment model: orange mixes red
 * and yellow, so the remaining primary, blue, is its complement.
 */
export const painting: Question[] = [
  { stem: '色彩的三原色（颜料）是', options: ['红、黄、蓝', '红、绿、蓝', '橙、绿、紫', '黑、白、灰'], answer: 'A', level: 1, why: '颜料三原色不能由其他颜色调出；红、绿、蓝是色光三原色。' },
  { stem: '《清明上河图》的作者是', options: ['张择端', '顾恺之', '范宽', '黄公望'], answer: 'A', level: 1, why: '北宋张择端描绘了汴京的市井生活。' },
  { stem: '素描中，物体受光面与背光面交界最暗的部分叫', options: ['高光', '反光', '明暗交界线', '投影'], answer: 'C', level: 2, why: '这里既得不到直射光，也较少得到反光。' },
  { stem: '下列作品中，出自达·芬奇之手的有', options: ['《蒙娜丽莎》', '《创世纪》', '《最后的晚餐》', '《西斯廷圣母》'], answer: 'AC', level: 2, why: '《创世纪》是米开朗琪罗所作，《西斯廷圣母》是拉斐尔所作。' },
  { stem: '平行透视（一点透视）有几个消失点？', options: ['一个', '两个', '三个', '没有'], answer: 'A', level: 2, why: '与画面垂直的线都消失于心点。' },
  { stem: '与橙色互为补色的是', options: ['绿色', '蓝色', '紫色', '黄色'], answer: 'B', level: 3, why: '橙色由红和黄调成，余下的原色蓝是它的补色。' },
  { stem: '“印象派”得名于谁的作品？', options: ['塞尚', '马奈', '莫奈', '雷诺阿'], answer: 'C', level: 3, why: '莫奈的《日出·印象》在 1874 年的展览上受到嘲讽，派别由此得名。' },
  { stem: '谢赫“六法”中居首位的是', options: ['骨法用笔', '气韵生动', '应物象形', '经营位置'], answer: 'B', level: 4, why: '南齐谢赫在《古画品录》中提出六法，以气韵生动为先。' },
  { stem: '元代画家黄公望的代表作是', options: ['《富春山居图》', '《溪山行旅图》', '《千里江山图》', '《鹊华秋色图》'], answer: 'A', level: 5, why: '《溪山行旅图》为范宽作，《千里江山图》为王希孟作，《鹊华秋色图》为赵孟頫作。' },
]

/**
 * Letters give positions, not quantities: ballet has five foot positions, and 五个 is the third
 * option, hence C. In the folk dance question 锅庄 is Tibetan and 安代舞 Mongolian, which leaves the
 * first two options and answer AB.
 */
export const dance: Question[] = [
  { stem: '古典芭蕾中，脚的基本位置有', options: ['三个', '四个', '五个', '七个'], answer: 'C', level: 1, why: '一位到五位，都以双腿外开为基础。' },
  { stem: '孔雀舞是哪个民族的代表性舞蹈？', options: ['蒙古族', '维吾尔族', '藏族', '傣族'], answer: 'D', level: 1, why: '傣族视孔雀为吉祥的象征。' },
  { stem: '芭蕾舞剧《天鹅湖》的作曲者是', options: ['柴科夫斯基', '斯特拉文斯基', '普罗科菲耶夫', '德利布'], answer: 'A', level: 1, why: '它与《睡美人》《胡桃夹子》并称柴科夫斯基的三大舞剧。' },
  { stem: '下列舞蹈中，属于汉族民间舞的有', options: ['东北秧歌', '花鼓灯', '锅庄', '安代舞'], answer: 'AB', level: 2, why: '锅庄是藏族舞蹈，安代舞是蒙古族舞蹈。' },
  { stem: '芭蕾术语 plié 指', options: ['擦地', '划圈', '小踢腿', '蹲'], answer: 'D', level: 2, why: 'battement tendu 是擦地，rond de jambe 是划圈。' },
  { stem: '中国古典舞的“身韵”强调形、神、劲和', options: ['律', '色', '器', '景'], answer: 'A', level: 3, why: '形、神、劲、律是身韵的四个基本要素。' },
  { stem: '被称为“现代舞之母”的是', options: ['玛莎·格雷厄姆', '伊莎多拉·邓肯', '皮娜·鲍什', '安娜·巴甫洛娃'], answer: 'B', level: 3, why: '邓肯赤足起舞，主张自然的动作。' },
  { stem: '芭蕾舞剧《红色娘子军》首演于', options: ['1959 年', '1964 年', '1972 年', '1979 年'], answer: 'B', level: 4, why: '它把芭蕾技巧与中国民族舞蹈结合起来，1964 年在北京首演。' },
]

/**
 * 祭侄文稿 is a wrong option for the first running script and the right one for the second, so the two
 * stems must keep their ranks. For the four Song masters, 苏轼, 米芾 and 黄庭坚 stand first, second and
 * fourth, giving ABD; the fourth master, 蔡, is not offered.
 */
export const calligraphy: Question[] = [
  { stem: '“天下第一行书”是指', options: ['《兰亭序》', '《祭侄文稿》', '《黄州寒食帖》', '《快雪时晴帖》'], answer: 'A', level: 1, why: '东晋王羲之书《兰亭序》。' },
  { stem: '“文房四宝”是', options: ['琴、棋、书、画', '笔、墨、纸、砚', '诗、书、画、印', '笔、墨、印、砚'], answer: 'B', level: 1, why: '它们是书写和绘画的基本用具。' },
  { stem: '“颜筋柳骨”中的“柳”是指', options: ['柳宗元', '柳永', '柳公权', '柳如是'], answer: 'C', level: 1, why: '颜真卿丰腴雄浑，柳公权骨力遒劲。' },
  { stem: '小篆通行于', options: ['商代', '唐代', '东汉', '秦代'], answer: 'D', level: 2, why: '秦统一后以小篆作为标准字体。' },
  { stem: '下列书家中，属于“宋四家”的有', options: ['苏轼', '米芾', '赵孟頫', '黄庭坚'], answer: 'ABD', level: 3, why: '宋四家是苏、黄、米、蔡；赵孟頫是元代书家。' },
  { stem: '隶书横画中“蚕头燕尾”的特点，多出现在', options: ['每一个横画', '一个字的主横', '竖画', '点画'], answer: 'B', level: 3, why: '隶书讲究“燕不双飞”，一字之中通常只有一个燕尾。' },
  { stem: '被称为“天下第二行书”的是', options: ['《祭侄文稿》', '《蜀素帖》', '《伯远帖》', '《自叙帖》'], answer: 'A', level: 4, why: '颜真卿为悼念侄子颜季明而作。' },
  { stem: '“永字八法”中的“努”是指', options: ['点', '横', '竖', '捺'], answer: 'C', level: 5, why: '侧为点，勒为横，努为竖，磔为捺。' },
]
