/** Stored books refer to the ids, which count from 1: add types after the last one. */
const typeNames = [
  '视唱练耳',
  '基础乐理',
  '钢琴',
  '声乐',
  '弦乐',
  '管乐',
  '民族音乐',
  '音阶与调式',
  '和声',
  '节奏训练',
  '音乐史',
  '音乐辞典',
  '艺考真题',
  '其他',
] as const

export type TypeName = (typeof typeNames)[number]

export const bookTypes = typeNames.map((typeName, place) => ({ id: place + 1, typeName }))

export const typeIdOf = (name: TypeName) => typeNames.indexOf(name) + 1

export const typeNameOf = (id: number) => typeNames[id - 1]
