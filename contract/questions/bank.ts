/*
 * Declares how questions are drawn from the general bank and from a school's. Both question lists
 * share `selection`, whose subject keys are the `plate` schemas under other names, so a request
 * without them still gets a subject: `BigCategoryID` becomes "1" and `SectionID` "3".
 */
import { data, endpoint } from '../endpoint'
import { integer, optional, optionalText, paging } from '../fields'
import { plate } from './filters'
import type { QuestionPage, SightSingingQuestion } from './records'

/** One question by `ID`, or `RandomNum` questions of a plate. */
const selection = {
  ID: optionalText(16),
  RandomNum: optional(integer(1, 100)),
  BigCategoryID: plate.bigCategoryID,
  SectionID: plate.sectionID,
  QuestionTypeID: optionalText(8),
}

/**
 * The answer of `ListQuestionBank` is a union, so callers have to narrow it by the
 * `QuestionTypeID` they sent. `KnowledgePointName[0]` is one literal key, brackets included, not
 * an array.
 */
export const bank = {
  'POST /questionBankController/GetArtQuestionSystemInfo': endpoint(
    {},
    data<{ bigCategory: string; bigCategoryID: string; bigCategoryIDVlue: string }[]>(),
  ),
  'POST /questionBankController/GetArtQuestionSystem': endpoint(
    { big_category_id: optionalText(16) },
    data<{ id: number; secondCategory: string }[]>(),
  ),
  /** With `QuestionTypeID` 5: a page of the sight-singing exercises, of one knowledge point or of those named. */
  'POST /questionBankController/ListQuestionBank': endpoint(
    {
      ...selection,
      ...paging,
      SystemRelease: optionalText(8),
      KnowledgePointID: optionalText(16),
      compositionType: optionalText(32),
      'KnowledgePointName[0]': optionalText(4000),
    },
    data<QuestionPage | QuestionPage<SightSingingQuestion>>(),
  ),
  'POST /schoolQuestionController/schoolListQuestionBank': endpoint(
    { ...selection, SchoolID: optionalText(16), SchoolRelease: optionalText(8) },
    data<QuestionPage>(),
  ),
}
