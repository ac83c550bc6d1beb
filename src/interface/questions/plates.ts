/*
 * Lists the two levels of subjects and reads the question counts of one subject. Categories come
 * first: the `bigCategoryID` of one is what `getSubjects` asks with, and each subject it returns
 * is a complete plate that the count requests accept.
 */
import { $cheeseApi, listOf, recordOf } from '@/utils/request'
import type { Plate } from './currentPlate'

/** A first-level category of subjects, such as "音乐". */
export interface Category {
  name: string
  bigCategoryID: string
  titleField: string
}

export interface Subject extends Plate {
  name: string
}

export async function getCategories() {
  const list = await listOf($cheeseApi({ url: '/questionBankController/GetArtQuestionSystemInfo' }), 'bigCategory')
  // Drops the first "类" of the name, so "音乐类" becomes "音乐"; a name without it stays unchanged.
  return list?.map(({ bigCategory, bigCategoryID, bigCategoryIDVlue }): Category => ({
    name: bigCategory.replace('类', ''),
    bigCategoryID,
    titleField: bigCategoryIDVlue,
  }))
}

export async function getSubjects(bigCategoryID: string) {
  const list = await listOf(
    $cheeseApi({ url: '/questionBankController/GetArtQuestionSystem', query: { big_category_id: bigCategoryID } }),
    'id',
    'secondCategory',
  )
  // The reply's rows don't supply the category here, so it is copied from the argument. The id
  // becomes text because a plate keeps its ids as strings: 3 gives "3".
  return list?.map(({ id, secondCategory }): Subject => ({
    name: secondCategory,
    bigCategoryID,
    sectionID: String(id),
  }))
}

export const getPlateCounts = ({ bigCategoryID, sectionID }: Plate) =>
  recordOf(
    $cheeseApi({ url: '/questionInfoController/GetMyQuestionInfo', data: { bigCategoryID, sectionID } }),
    'totalQuestions',
    'totalRecords',
    'errorRecords',
  )

export const getSchoolPlateCounts = ({ bigCategoryID, sectionID }: Plate, schoolID?: string) =>
  recordOf(
    $cheeseApi({
      url: '/questionInfoController/school_GetMyQuestionInfo',
      data: { bigCategoryID, sectionID, schoolID },
    }),
    'totalQuestions',
    'totalRecords',
    'errorRecords',
  )

export const getSingingCounts = () => recordOf($cheeseApi({ url: '/questionInfoController/GetSightsingingDoneUndone' }))
