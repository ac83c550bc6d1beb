/*
 * Declares the wrong-question book: its counts, its questions, clearing it and the removal
 * setting. The reading endpoints and `clearError` share `mistakeFilter`, so the same fields select
 * what is shown and what is cleared.
 */
import * as v from 'valibot'
import { data, endpoint } from '../endpoint'
import { integer } from '../fields'
import { mistakeFilter } from './filters'
import type { AnswerMark, PointCount } from './records'

/** The number of correct answers in a row after which a mistake is removed; 0 never removes it. */
export type RemovalSetting = 0 | 1 | 3

export interface WrongPoint extends PointCount {
  /**
   * May be a number or a string, so convert before comparing it strictly with another id.
   */
  knowledgePointID: number | string
}

interface MistakeCounts {
  todayErrTotalRecords: number
  allErrTotalRecords: number
  /** All answered questions. */
  amountTotalRecords: number
}

/**
 * `clearError` with `todayError` "1" is limited to today's mistakes. For the setting, `integer()`
 * runs before the picklist, which then refuses a 2 although it lies between allowed values.
 */
export const mistakes = {
  'POST /questionInfoController/GetAmountErrorInfo': endpoint(mistakeFilter, data<MistakeCounts>()),
  'POST /questionInfoController/GetErrorInfo': endpoint(mistakeFilter, data<WrongPoint[]>()),
  'POST /questionInfoController/GetErrorQuestionInfo': endpoint(mistakeFilter, data<AnswerMark[]>()),
  'POST /questionInfoController/randomErrQuestionInfo': endpoint(mistakeFilter, data<number[]>()),
  'POST /questionInfoController/clearError': endpoint(mistakeFilter, data()),
  'POST /questionInfoController/getClearErrorSet': endpoint({}, data<{ clearErrorSet: RemovalSetting }>()),
  'POST /questionInfoController/clearErrorSet': endpoint(
    { clearErrorSet: v.pipe(integer(), v.picklist([0, 1, 3], '没有这个选项')) },
    data(),
  ),
}
