import { getStorage } from '@/shell/storage'

/** The subject that a student practises, such as "乐理". */
export interface Plate {
  name?: string
  fontSize?: string
  bigCategoryID: string
  sectionID: string
}

/** The plate chosen on the study tab; missing ids default to music theory. */
export function currentPlate(): Plate {
  const plate = getStorage<Partial<Plate>>('myPlate')
  return { ...plate, bigCategoryID: plate?.bigCategoryID || '1', sectionID: plate?.sectionID || '3' }
}

/** The plate's ids as request fields. */
export const plateFields = () => {
  const { bigCategoryID, sectionID } = currentPlate()
  return { bigCategoryID, sectionID }
}
