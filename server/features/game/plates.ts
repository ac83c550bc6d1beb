import { shuffled } from '../../kernel/random'
import { onReset } from '../../kernel/reset'
import { defineTestSetter } from '../../kernel/testControls'
import { questionsOf, questionType } from '../questions/bank'

const QUESTIONS_IN_MATCH = 10

let matchLength = QUESTIONS_IN_MATCH
onReset(() => (matchLength = QUESTIONS_IN_MATCH))
defineTestSetter('duelLength', (_userCode, length: number) => (matchLength = length))

/** Queues, levels and rankings are per plate; without one it is music theory. */
export const plateOf = ({ bigcategoryID, sectionID }: { bigcategoryID?: string; sectionID?: string } = {}) =>
  `${bigcategoryID || '1'}-${sectionID || '3'}`

/** Single choice only: one tap is the whole answer. */
export function drawQuestions(plate: string) {
  const [bigCategoryID = '', sectionID = ''] = plate.split('-')
  const questions = questionsOf('general', { bigCategoryID, sectionID }).filter((one) => questionType(one) === 1)
  return shuffled(questions.map(({ id }) => id)).slice(0, matchLength)
}
