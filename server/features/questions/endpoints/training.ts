import type { Account } from '../../../kernel/accounts'
import { isOnPlate, points, questionsOf } from '../bank'
import { bookOf, plateOf, tilePicture } from '../books'
import { singingSubjects } from '../exercises'
import { ok, text, type Endpoints, type Fields } from '../legacy'

const sightSinging = { bigCategoryID: '1', sectionID: '1' }

const pointQuestions = (fields: Fields) =>
  questionsOf('general', plateOf(fields)).filter(({ point }) => point.id === text(fields.knowledgePointID))

const assignedLevel = (user: Account, fields: Fields) => bookOf(user).levels.get(text(fields.knowledgePointID)) ?? 1

export default {
  'POST /questionInfoController/GetTrainInfo': ({ fields, user }) => {
    const plate = plateOf(fields)
    const book = bookOf(user)
    if (isOnPlate(sightSinging, plate)) return ok(singingSubjects(book))
    return ok(
      points
        .filter((point) => isOnPlate(point, plate))
        .map((point) => {
          const list = questionsOf('general', plate).filter((question) => question.point === point)
          return {
            knowledge_point_name: point.name,
            KnowledgePointID: point.id,
            totalQuestions: list.length,
            totalRecords: list.filter(({ id }) => book.answers.has(id)).length,
            path: tilePicture(point),
          }
        }),
    )
  },

  'POST /questionInfoController/GetQuestionsDifficultyLevel': ({ fields, user }) =>
    ok({ DifficultyLevel: assignedLevel(user, fields) }),

  /** The point's questions of one difficulty that the student has not answered yet. */
  'POST /questionInfoController/GetNoTrainInfo': ({ fields, user }) => {
    const { answers } = bookOf(user)
    const fitting = pointQuestions(fields).filter(({ level }) => level === Number(fields.difficulty))
    return ok(fitting.map(({ id }) => id).filter((id) => !answers.has(id)))
  },

  /** A mixed set around the assigned difficulty, new questions first. */
  'POST /questionInfoController/GetQuestionsByDifficulty': ({ fields, user }) => {
    const { answers } = bookOf(user)
    const assigned = assignedLevel(user, fields)
    const fitting = pointQuestions(fields)
      .filter(({ level }) => Math.abs(level - assigned) <= 1)
      .map(({ id }) => id)
    return ok([...fitting.filter((id) => !answers.has(id)), ...fitting.filter((id) => answers.has(id))])
  },
} satisfies Endpoints
