/*
 * Builds the fixed lists that profile forms choose from. Each list is written as names separated
 * by spaces, and numbered turns a name's place into its id, so a name itself can't contain a
 * space.
 */
import type { Profession, Specialty } from '@contract/profile/dictionaries'

// Other features store these ids, which are places in the lists: only ever append.

const numbered = (names: string, base = 0) => names.split(' ').map((name, index) => ({ id: base + index + 1, name }))

const titled = (names: string) => numbered(names).map(({ id, name }) => ({ id, titleName: name }))

const specialtyRows = [
  ['声乐', '美声、民族与合唱', '美声唱法 民族唱法 音乐剧 合唱 童声'],
  ['流行', '流行演唱与现代器乐', '流行演唱 吉他 贝斯 爵士鼓 流行键盘'],
  ['钢琴', '钢琴与键盘乐器', '古典钢琴 爵士钢琴 即兴伴奏 手风琴 电子管风琴'],
  ['西洋乐', '管弦与打击乐器', '小提琴 中提琴 大提琴 长笛 单簧管 萨克斯 小号 打击乐'],
  ['民乐', '中国民族乐器', '古筝 琵琶 二胡 竹笛 扬琴 古琴 唢呐'],
  ['小三门', '乐理、视唱与练耳', '乐理 视唱 练耳'],
  ['作曲', '作曲与作曲技术理论', '和声 曲式 复调 配器 音乐制作'],
  ['音乐史', '中外音乐史与作品赏析', '中国音乐史 西方音乐史 作品赏析'],
  ['其他', '指挥、音乐教育等', '指挥 音乐教育 录音艺术'],
] as const

/**
 * Branch ids start from a hundred times the parent's ID: 声乐 is 1 and its first branch 101, 西洋乐 is
 * 4 and 小提琴 401. More than 100 branches would run into the next parent's ids.
 */
export const specialties: (Specialty & { branches: { id: number; value: string }[] })[] = specialtyRows.map(
  ([value, memo, branches], index) => ({
    ID: index + 1,
    value,
    memo,
    branches: numbered(branches, (index + 1) * 100).map(({ id, name }) => ({ id, value: name })),
  }),
)

/**
 * Object.entries keeps the written order for such keys, so the order of the lines sets the ids: 美术
 * is third, which makes 素描 301 and 速写 303.
 */
export const professions: Profession[] = Object.entries({
  音乐: '声乐 器乐 乐理 视唱 练耳',
  舞蹈: '基本功 剧目表演 即兴',
  美术: '素描 色彩 速写',
  播音主持: '作品朗读 新闻播报 话题评述',
  表演: '台词 形体 命题表演',
  书法: '临摹 创作',
}).map(([oneLevelName, subjects], index) => ({
  oneLevelId: index + 1,
  oneLevelName,
  twoLevelProfessions: numbered(subjects, (index + 1) * 100).map(({ id, name }) => ({
    twoLevelId: id,
    twoLevelName: name,
  })),
}))

export const certificationTypes = numbered('音乐教师 演奏演唱 词曲创作 音乐科普 艺考辅导').map(({ id, name }) => ({
  id,
  value: name,
  isHide: '0' as const,
}))

export const testTypes = titled('随堂测验 月考 期中考试 期末考试 模拟考试 入学考试')

export const teacherTitles = titled('助教 讲师 副教授 教授 二级教师 一级教师 高级教师')

export const teacherKinds = titled('专职教师 兼职教师 外聘专家')
