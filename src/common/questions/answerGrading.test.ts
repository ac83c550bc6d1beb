/*
 * Follows answers from the choice of letters through scoring, stored marks and upload to the
 * review. The score and the answer sheet judge differently, and the cases show where they part.
 * Questions come from a fixture that takes the correct letters.
 */
import { expect, it } from 'vitest'
import {
  chooseLetter,
  chosenLetters,
  isFullyRight,
  markedQuestion,
  optionMark,
  summarise,
  timedUploadEntry,
  tryOption,
  uploadEntry,
} from './answerGrading'
import { question } from './question.fixture'

/**
 * Both arguments list letters without separators: "AC" stands for the options A and C.
 */
const answer = (right: string, chosen: string, time = 0) => ({ question: question(right), chosen: [...chosen], time })

// Choosing A of AC isn't wrong, yet not blue, as C is left out. ABC is wrong because of B, yet
// blue, as A and C were both chosen.
it.each([
  // right, chosen, counts as wrong, marks of A to D, blue on the answer sheet
  ['A', 'A', 0, '1000', true],
  ['A', 'B', 1, '1200', false],
  ['AC', 'A', 0, '1010', false],
  ['AC', 'AC', 0, '1010', true],
  ['AC', 'ABC', 1, '1210', true],
  ['AC', 'BD', 1, '1212', false],
])('%s answered %s', (right, chosen, wrong, marks, isBlue) => {
  const given = answer(right, chosen)
  const marked = markedQuestion(given)
  expect(summarise([given]).wrongQuestion).toBe(wrong)
  expect(marked.questionBankAnswerList.map(({ selected }) => selected).join('')).toBe(marks)
  expect(chosenLetters(marked).join('')).toBe(chosen)
  expect(isFullyRight(marked)).toBe(isBlue)
  // Marking must copy: the question passed in still equals a fresh one.
  expect(given.question).toEqual(question(right))
})

it('summarises a practice, including an empty one', () => {
  // Two of three are right, which gives 66.67%. Without answers there is nothing to divide by,
  // hence the dash.
  expect(summarise([answer('A', 'A'), answer('B', 'A'), answer('C', 'C')])).toEqual({
    topicTotal: 3,
    wrongQuestion: 1,
    accuracy: '66.67%',
  })
  expect(summarise([]).accuracy).toBe('-')
})

it('uploads letters and seconds', () => {
  expect(uploadEntry(answer('AC', 'AB'))).toEqual({ questionID: '1001', selectAnswer: 'A,B', correctAnswer: 'A,C' })
  expect(timedUploadEntry(answer('A', 'A', 2500))).toMatchObject({ questionTime: 2.5, questionLongId: 'TK_3_1001' })
  // A time of 0 is uploaded as null, not as zero seconds.
  expect(timedUploadEntry(answer('A', 'A')).questionTime).toBeNull()
})

it('keeps a multiple choice in the order of the options', () => {
  const many = question('AC')
  // A is tapped after C but comes first, because the letters are read off the options.
  expect(chooseLetter(many, ['C'], 'A')).toEqual(['A', 'C'])
  expect(chooseLetter(many, ['A', 'C'], 'A')).toEqual(['C'])
  expect(chooseLetter(question('A'), ['C'], 'A')).toEqual(['A'])
})

it('shows an icon on the correct single-choice option, but only on chosen multiple-choice options', () => {
  const icons = (right: string, chosen: string) => {
    const marked = markedQuestion(answer(right, chosen))
    return marked.questionBankAnswerList.map((option) => optionMark(marked, option).icon)
  }
  // With a single choice the missed correct option A gets its tick too; below, the missed A and C
  // get none.
  expect(icons('A', 'B')).toEqual(['tick', 'cross', undefined, undefined])
  expect(icons('AC', 'B')).toEqual([undefined, 'cross', undefined, undefined])
})

it('allows trying another answer in a review', () => {
  const single = tryOption(markedQuestion(answer('A', 'B')), 'C')
  expect(single.questionBankAnswerList.map(({ selected }) => selected).join('')).toBe('0010')
  // Trying C moves only the mark; the letter originally chosen is still B.
  expect(chosenLetters(single)).toEqual(['B'])
  const many = tryOption(markedQuestion(answer('AC', 'B')), 'B')
  // B was marked "2", so the tap clears it, while A and C keep the "1" they have as correct
  // options.
  expect(many.questionBankAnswerList.map(({ selected }) => selected).join('')).toBe('1010')
  expect(chosenLetters(many)).toEqual([])
})
