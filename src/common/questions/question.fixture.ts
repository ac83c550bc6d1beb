import type { QuestionRecord } from '@contract/questions/records'

/** A question with options A to D, of which the letters in `right` are correct. */
export const question = (right: string, more: Partial<QuestionRecord> = {}): QuestionRecord => ({
  id: 1001,
  questionID: 'TK_3_1001',
  questionTypeID: right.length > 1 ? 2 : 1,
  contentSummary: '%E9%9F%B3%E7%A8%8B',
  coverPicture: '',
  playCount: 0,
  standardAudio: '0',
  collectionLevel: 0,
  difficulty: 1,
  beat: '',
  bpm: 0,
  bigcategoryID: '1',
  sectionID: '3',
  knowledgePointID: '1301',
  questionBankAnswerList: [...'ABCD'].map((letter) => ({
    answerOptions: letter,
    answerPath: `<p>${letter}</p>`,
    isCorrect: right.includes(letter) ? '1' : '0',
    questionBankID: 1001,
    selected: '0',
    clickSelcet: false,
  })),
  ...more,
})
