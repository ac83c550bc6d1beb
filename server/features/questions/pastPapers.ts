import type { KnowledgePointEntry } from '@contract/questions/training'
import { answeredIds } from './answers'
import { pointPicture, questionsOf } from './bank'

export const PAST_PAPERS = '历年真题'

const musicTheory = { bigCategoryID: '1', sectionID: '3' }
const names = ['2025年-统考', '2025年-校考', '2024年-统考', '2024年-校考', '2023年-统考', '2023年-校考']

/** The papers of music theory share its questions evenly, so that each covers all knowledge points. */
const papers = names.map((name, place) => ({
  id: `139${place + 1}`,
  name: `${PAST_PAPERS}-${name}`,
  questions: questionsOf('general', musicTheory).filter((_, index) => index % names.length === place),
}))

/** With the student's progress. Those of sight singing are among its exercises. */
export function pastPapersOf(userCode: string, sectionID: string): KnowledgePointEntry[] {
  if (sectionID !== musicTheory.sectionID) return []
  const answered = answeredIds(userCode, musicTheory)
  return papers.map(({ id, name, questions }, place) => ({
    KnowledgePointID: id,
    KnowledgePointName: name,
    SerialNumber: String(place + 1),
    totalQuestions: questions.length,
    totalRecords: questions.filter((question) => answered.has(question.id)).length,
    path: pointPicture(questions[0]!.point),
  }))
}
