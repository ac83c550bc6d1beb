import type { QuestionRecord } from '@contract/questions/records'
import { escaped } from '../../kernel/markup'
import type { Score, Sound } from '../../media/notation/score'
import { letters, pointPicture, points, questionType, type BankQuestion } from './bank'
import { starLevel } from './stars'

const optionHtml = ({ mediaName }: BankQuestion, option: string | Score, letter: string) =>
  typeof option === 'string'
    ? `<p>${escaped(option)}</p>`
    : `<p><img src="static/question/score/${mediaName}-${letter}.svg"></p>`

function cover({ mediaName, sound, score }: BankQuestion) {
  if (sound) return `static/question/sound/${mediaName}.mp3`
  return score ? `static/question/score/${mediaName}.svg` : ''
}

/** The count-in beats the lower figure of the metre, while a sound's tempo counts quarters. */
const countIn = ({ time, bpm = 80 }: Sound) => (time ? { beat: time, bpm: (bpm * Number(time.split('/')[1])) / 4 } : {})

const sorted = (text: string) => [...letters].filter((letter) => text.includes(letter)).join('')

/**
 * The stored letters of the options that a phone names by their shown places. `right` are the right ones as it knows
 * them: a phone may still hold the question with its options in the stored order.
 */
export function storedLetters({ order, answer }: BankQuestion, chosen: string, right = '') {
  const stored = (text: string) => [...text].map((letter) => order[letters.indexOf(letter)] ?? '').join('')
  const isInStoredOrder = sorted(right) === answer && sorted(stored(right)) !== answer
  return isInStoredOrder ? chosen : stored(chosen)
}

/** A question as the app reads it, marked with the stored letters of what the student chose, if anything. */
export function questionRecord(question: BankQuestion, chosen = ''): QuestionRecord {
  const { id, sound } = question
  return {
    id,
    questionID: question.longId,
    questionTypeID: questionType(question),
    contentSummary: encodeURIComponent(question.stem),
    coverPicture: cover(question),
    playCount: sound ? (sound.plays ?? 3) : 0,
    standardAudio: sound?.tuned ? '1' : '0',
    beat: '',
    bpm: 0,
    ...(sound && countIn(sound)),
    collectionLevel: 0,
    bigcategoryID: question.bigCategoryID,
    sectionID: question.sectionID,
    knowledgePointID: question.point.id,
    difficulty: question.level,
    questionBankAnswerList: [...question.order].map((letter, place) => {
      const isCorrect = question.answer.includes(letter)
      const clickSelcet = chosen.includes(letter)
      const plain = !chosen || (!isCorrect && !clickSelcet)
      return {
        answerOptions: letters[place]!,
        answerPath: optionHtml(question, question.options[letters.indexOf(letter)]!, letter),
        isCorrect: isCorrect ? '1' : '0',
        questionBankID: id,
        selected: plain ? '0' : isCorrect ? '1' : '2',
        clickSelcet,
      }
    }),
  }
}

/** With the user's star. The caller has checked that the user may read the question. */
export const recordFor = (userCode: string, question: BankQuestion, chosen?: string): QuestionRecord => ({
  ...questionRecord(question, chosen),
  collectionLevel: starLevel(userCode, question.id),
})

/** The knowledge points that the rows belong to, each with their number. */
export const countsByPoint = (rows: { question: BankQuestion }[]) =>
  points
    .map((point) => ({ point, total: rows.filter(({ question }) => question.point === point).length }))
    .filter(({ total }) => total > 0)
    .map(({ point, total }) => ({
      id: point.id,
      knowledge_point_name: point.name,
      totalRecords: String(total),
      path: pointPicture(point),
    }))
