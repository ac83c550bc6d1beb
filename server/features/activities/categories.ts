/** By id, in the order shown. The app's shortcuts rely on 1, 7 and 11. */
export const categoryNames = new Map([
  [1, '讲座论坛'],
  [11, '音乐演出'],
  [7, '艺术展览'],
  [2, '文化活动'],
  [8, '技能培训'],
  [5, '社团活动'],
  [6, '招聘宣讲'],
  [9, '公益活动'],
  [10, '其他'],
])
