import type { KnowledgePointEntry } from '@contract/questions/training'

/** A knowledge name is a path: subject, practice type, category and finer levels, joined by "-". */
export const SUBJECT = '调式音阶和模唱'

export const ALL = 'all'

export const practiceTypes = ['调式音阶', '模唱'] as const

export type PracticeType = (typeof practiceTypes)[number]

export type KnowledgePointRecord = Pick<KnowledgePointEntry, 'KnowledgePointName' | 'SerialNumber' | 'part4' | 'part5'>

export const baseNameOf = (type: PracticeType) => `${SUBJECT}-${type}`

const categoryOf = (name: string) => name.split('-')[2]

export const isInCategory = (name: string, category: string) => category === ALL || categoryOf(name) === category

export const categoriesOf = (points: KnowledgePointRecord[]) => [
  ...new Set(points.flatMap(({ KnowledgePointName }) => categoryOf(KnowledgePointName) ?? [])),
]

export const knowledgeFilterText = (type: PracticeType, names: string[]) =>
  names.length ? `['${names.join("','")}']` : baseNameOf(type)

function optionOf({ KnowledgePointName: name, part4 = '', part5 }: KnowledgePointRecord) {
  if (part5) return { title: part4, label: part5, name }
  return { title: categoryOf(name) ?? '', label: part4, name: [...name.split('-').slice(0, 3), part4].join('-') }
}

/** The finest points of a category under their headings, both in the order of the serial numbers. */
export function buildFilterGroups(points: KnowledgePointRecord[], category: string) {
  const options = points
    .filter(({ KnowledgePointName }) => isInCategory(KnowledgePointName, category))
    .toSorted((a, b) => Number(a.SerialNumber) - Number(b.SerialNumber))
    .map(optionOf)
    .filter(({ label }) => label)
  return [...new Set(options.map(({ title }) => title))].map((title) => ({
    title,
    options: options.filter((option) => option.title === title),
  }))
}

/** A label stands for the options of that label in every group. */
export const namesOfLabels = (groups: ReturnType<typeof buildFilterGroups>, labels: string[]) =>
  groups.flatMap(({ options }) => options.filter(({ label }) => labels.includes(label)).map(({ name }) => name))
