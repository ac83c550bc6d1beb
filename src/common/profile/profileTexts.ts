import type { CreativeField } from '@contract/creator/application'

/** A list that may also come as its JSON text; undefined when it is neither. */
export function readList<Item>(value?: Item[] | string): Item[] | undefined {
  try {
    const list: unknown = typeof value === 'string' ? JSON.parse(value) : value
    return Array.isArray(list) ? list : undefined
  } catch {
    return undefined
  }
}

/** Undefined when there is no list to read. */
export const creativeFieldsOf = (creativeContent?: CreativeField[] | string) =>
  readList(creativeContent)?.filter((field) => field?.subcategory?.value)

export const formatCreativeFields = (fields: CreativeField[] = []) =>
  fields.map(({ subcategory }) => subcategory.value).join('、')

/** "湖南省-长沙市-岳麓区" is "湖南 长沙"; a municipality, which is written twice, keeps its district. */
export function shortRegion(address: string) {
  const parts = address.split('-')
  return (parts[0] === parts[1] ? parts.slice(1) : parts.slice(0, -1))
    .join('-')
    .replace(/市$/, '')
    .replace('省', '')
    .replace('自治区', '')
    .replace('-', ' ')
}
