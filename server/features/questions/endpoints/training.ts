/*
 * Feeds special training: which knowledge points a plate has, how far the student has come in
 * them, and which questions to practise next. A plate is a pair of category and section. The
 * sight-singing plate is answered from the exercises and the sung results, other plates from the
 * general bank and the ids already answered. The question lists return ids only, chosen by level
 * and by whether the student has answered them.
 */
import { training } from '@contract/questions/training'
import { implement, ok } from '../../../kernel/endpoint'
import { answeredIds } from '../answers'
import { isOnPlate, pointPicture, points, questionsOf } from '../bank'
import { pointsBelow, singingSubjects, singingTile } from '../exercises'
import type { PointFilter } from '../questionRows'
import { sungResultsOf } from '../sungExercises'
import { trainingLevel } from '../trainingLevels'

const sightSinging = { bigCategoryID: '1', sectionID: '1' }

/**
 * The point is compared strictly, so a filter without `knowledgePointID` yields no questions here,
 * whereas `isOfPoint` would let them through.
 */
const pointQuestions = (filter: PointFilter) =>
  questionsOf('general', filter).filter(({ point }) => point.id === filter.knowledgePointID)

export default implement(training, {
  'POST /questionInfoController/GetTrainInfo': ({ fields: plate, user: { userCode } }) => {
    // This must come before the bank lookup, since progress in singing is counted from sung
    // results and not from answers.
    if (isOnPlate(sightSinging, plate)) return ok(singingSubjects(sungResultsOf(userCode)))
    // Fetched once for the whole plate and then shared by the points below.
    const answered = answeredIds(userCode, plate)
    return ok(
      points
        .filter((point) => isOnPlate(point, plate))
        .map((point) => {
          const list = pointQuestions({ ...plate, knowledgePointID: point.id })
          return {
            knowledge_point_name: point.name,
            KnowledgePointID: point.id,
            totalQuestions: list.length,
            totalRecords: list.filter(({ id }) => answered.has(id)).length,
            path: pointPicture(point),
          }
        }),
    )
  },

  'POST /questionInfoController/GetKnowledgePointNameID': ({ fields: { name, sectionID }, user: { userCode } }) => {
    // A missing or empty section is accepted as sight singing; a different one gets an empty list.
    if (sectionID && sectionID !== sightSinging.sectionID) return ok([])
    const sung = sungResultsOf(userCode)
    return ok(pointsBelow(name).map((point) => singingTile(point, sung)))
  },

  'POST /questionInfoController/GetQuestionsDifficultyLevel': ({ fields, user }) =>
    ok({ DifficultyLevel: trainingLevel(user.userCode, fields.knowledgePointID) }),

  'POST /questionInfoController/GetNoTrainInfo': ({ fields, user }) => {
    const answered = answeredIds(user.userCode, fields)
    // The level must match exactly, and answered questions are then dropped, so the list is empty
    // once the student has done them.
    const fitting = pointQuestions(fields).filter(({ level }) => level === fields.difficulty)
    return ok(fitting.map(({ id }) => id).filter((id) => !answered.has(id)))
  },

  'POST /questionInfoController/GetQuestionsByDifficulty': ({ fields, user: { userCode } }) => {
    const answered = answeredIds(userCode, fields)
    // Questions up to one level away from the student's own are fitting: level 3 admits 2, 3 and
    // 4.
    const assigned = trainingLevel(userCode, fields.knowledgePointID)
    const fitting = pointQuestions(fields)
      .filter(({ level }) => Math.abs(level - assigned) <= 1)
      .map(({ id }) => id)
    // Answered questions move to the end instead of disappearing, and both halves keep the bank's
    // order: 1, 2, 3, 4 with 2 answered becomes 1, 3, 4, 2. The student can therefore go on after
    // the last new question.
    return ok([...fitting.filter((id) => !answered.has(id)), ...fitting.filter((id) => answered.has(id))])
  },
})
