/** 0 not collected, 1 important, 2 very important. */
export type CollectionLevel = 0 | 1 | 2

export interface AnswerOption {
  /** The letter in the badge. */
  answerOptions: string
  /** HTML with text and images. */
  answerPath: string
  isCorrect: '0' | '1'
  questionBankID: number
  /** "0" not selected, "1" selected (after grading: correct), "2" selected and wrong. */
  selected: '0' | '1' | '2'
  /** The student chose it. */
  clickSelcet: boolean
}

/** A question as the server sends it; also the stored form of a finished practice's questions. */
export interface QuestionRecord {
  id: number
  questionID: string
  /** 1 is single choice, anything else multiple choice. */
  questionTypeID: number
  /** URI-encoded. */
  contentSummary: string
  /** An image path, an audio path if it contains "mp3", or empty. */
  coverPicture: string
  playCount: number | string
  /** "1": the reference tone comes first. */
  standardAudio: string
  collectionLevel: number
  bigcategoryID: string
  sectionID: string
  knowledgePointID: string
  /** From 1 to 5. */
  difficulty: number
  /** The metre of the bar that is counted in; empty without one. */
  beat: string | number
  bpm: string | number
  questionBankAnswerList: AnswerOption[]
  /** In lists of answered questions: whether the answer was right. */
  isCorrect?: number | string | boolean
  /** Added by the app: milliseconds from showing the question to answering it. */
  questionTime?: number
}

export interface QuestionPage<Item = QuestionRecord> {
  list: Item[]
  totalRows: number
}

export interface AnswerMark {
  id: number
  isCorrect: 0 | 1
}

/** A knowledge point with the number of a student's questions in it. */
export interface PointCount {
  knowledge_point_name: string
  totalRecords: number | string
  path: string
}

export interface SightSingingQuestion {
  id: number
  /** What follows the last "_" is the number shown. */
  questionID: string
  questionTypeID: number
  sectionIDName: string
  difficulty: number
  /** URI-encoded. */
  contentSummary: string
  contentSummaryVlue: string
  memo: string
  sheet_musicUrl: string
  knowledgePointIDName: string
  /** How many people have sung it. */
  playCount: number
  creatTime: string
}
