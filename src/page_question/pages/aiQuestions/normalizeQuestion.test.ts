/*
 * Feeds differently shaped generated questions to the normalizer and expects one common shape from
 * each.
 */
import { expect, it } from 'vitest'
import { normalizeQuestion } from './normalizeQuestion'

const four = { A: '宫', B: '商', C: '角', D: '徵' }

// The rows cover options as a list, as fields and as a record, and answers as a number, a letter
// or text. The number 9 is limited to 4 and gives "D"; a blank second option leaves "C" its own
// letter.
it.each([
  [
    'a list with a numeric answer',
    { title: '题', options: ['宫', '商', '角', '徵'], answer: 2, remark: '解' },
    four,
    'B',
  ],
  [
    'fields with a letter',
    { Content: '题', optionA: '宫', option_b: '商', choice3: '角', ANSWERD: '徵', answer: 'c ', Analysis: '解' },
    four,
    'C',
  ],
  [
    "a record with the answer's text",
    { question: '题', options: { a: '宫', B: '商', c: '角', D: '徵' }, rightAnswer: ' 徵', explain: '解' },
    four,
    'D',
  ],
  [
    'a record with other names',
    { text: '题', options: { one: '宫', two: '商' }, correct: 9, notes: '解' },
    { A: '宫', B: '商' },
    'D',
  ],
  [
    'an answer that is no option',
    { question: '题', options: ['宫', '', '角'], answer: '羽', explanation: '解' },
    { A: '宫', C: '角' },
    '',
  ],
])('reads %s', (_name, raw, options, correct_answer) => {
  expect(normalizeQuestion(raw)).toEqual({ question: '题', options, correct_answer, explanation: '解' })
})

// Input that holds no question gives empty fields and never throws.
it.each([undefined, null, '题', [], {}])('makes an empty question of %j', (raw) => {
  expect(normalizeQuestion(raw)).toEqual({ question: '', options: {}, correct_answer: '', explanation: '' })
})
