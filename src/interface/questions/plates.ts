import type { Plate } from './currentPlate'
import { $cheeseApi, dataOf } from './untyped'

/** A first-level category of subjects, such as "音乐". */
export interface Category {
  name: string
  bigCategoryID: string
  titleField: string
}

export interface Subject extends Plate {
  name: string
}

interface ListedCategory {
  bigCategory: string
  bigCategoryID: string
  bigCategoryIDVlue: string
}

export async function getCategories() {
  const list = await dataOf($cheeseApi<ListedCategory[]>({ url: '/questionBankController/GetArtQuestionSystemInfo' }))
  return list?.map(({ bigCategory, bigCategoryID, bigCategoryIDVlue }): Category => ({
    name: bigCategory.replace('类', ''),
    bigCategoryID,
    titleField: bigCategoryIDVlue,
  }))
}

export async function getSubjects(bigCategoryID: string) {
  const list = await dataOf(
    $cheeseApi<{ id: number | string; secondCategory: string }[]>({
      url: `/questionBankController/GetArtQuestionSystem?big_category_id=${encodeURIComponent(bigCategoryID)}`,
    }),
  )
  return list?.map(({ id, secondCategory }): Subject => ({
    name: secondCategory,
    bigCategoryID,
    sectionID: String(id),
  }))
}

/** A subject's total, answered and wrongly answered questions. */
export interface PlateCounts {
  totalQuestions: number
  totalRecords: number
  errorRecords: number
}

export const getPlateCounts = ({ bigCategoryID, sectionID }: Plate) =>
  dataOf(
    $cheeseApi<PlateCounts>({
      url: '/questionInfoController/GetMyQuestionInfo',
      data: { bigCategoryID, sectionID },
    }),
  )

export const getSchoolPlateCounts = ({ bigCategoryID, sectionID }: Plate, schoolID?: string) =>
  dataOf(
    $cheeseApi<PlateCounts>({
      url: '/questionInfoController/school_GetMyQuestionInfo',
      data: { bigCategoryID, sectionID, schoolID },
    }),
  )

export interface SingingCounts {
  doneCount?: number | string
  undoneCount?: number | string
  /** In percent. */
  passRate?: number | string
}

export const getSingingCounts = () =>
  dataOf($cheeseApi<SingingCounts>({ url: '/questionInfoController/GetSightsingingDoneUndone' }))
