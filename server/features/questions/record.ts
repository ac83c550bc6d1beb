/*
 * Turns a question of the bank into the object that the app reads. The media are given as paths
 * built from the question's id, and the options as small pieces of HTML with their marks. The
 * study book adds the star level, and the chosen letters decide how the options are marked.
 */
import { escaped } from '../../kernel/markup'
import { questionType, type BankQuestion } from './bank'
import type { Score, Sound } from './content/question'
import type { StudyBook } from './studyBook'

/**
 * An option's letter is its position in this string, which the score pictures also rely on, so the
 * order must stay. It has room for eight options.
 */
export const letters = 'ABCDEFGH'

/**
 * Text is escaped because it goes into HTML; a score becomes an image named by id and letter, such
 * as "1001-A.svg".
 */
const optionHtml = ({ id }: BankQuestion, option: string | Score, letter: string) =>
  typeof option === 'string'
    ? `<p>${escaped(option)}</p>`
    : `<p><img src="static/question/score/${id}-${letter}.svg"></p>`

function cover({ id, sound, score }: BankQuestion) {
  // Sound comes before score when a question has both, and one with neither gets an empty cover.
  if (sound) return `static/question/sound/${id}.mp3`
  return score ? `static/question/score/${id}.svg` : ''
}

/** The count-in beats the lower figure of the metre, while a sound's tempo counts quarters. */
const countIn = ({ time, bpm = 80 }: Sound) => (time ? { beat: time, bpm: (bpm * Number(time.split('/')[1])) / 4 } : {})

/** A question as the app reads it, marked with the letters that the student chose, if any. */
export function questionRecord(question: BankQuestion, book: StudyBook, chosen = '') {
  // `beat` and `bpm` below are defaults that the later spread of `countIn` replaces. A "6/8" sound
  // at 80 quarters gives 80 * 8 / 4 = 160; a sound without `time` keeps the defaults.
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
    collectionLevel: book.stars.get(id)?.level ?? 0,
    bigcategoryID: question.bigCategoryID,
    sectionID: question.sectionID,
    knowledgePointID: question.point.id,
    questionBankAnswerList: question.options.map((option, place) => {
      const letter = letters[place]!
      // The answer may hold several letters, so each option is tested for being among them.
      const isCorrect = question.answer.includes(letter)
      const clickSelcet = chosen.includes(letter)
      // Before the student has chosen, the options stay at '0'. With answer "A" and choice "B", A
      // becomes '1' although it was not chosen, B becomes '2' and the rest stay '0'.
      const plain = !chosen || (!isCorrect && !clickSelcet)
      return {
        answerOptions: letter,
        answerPath: optionHtml(question, option, letter),
        isCorrect: isCorrect ? '1' : '0',
        questionBankID: id,
        selected: plain ? '0' : isCorrect ? '1' : '2',
        clickSelcet,
      }
    }),
  }
}
