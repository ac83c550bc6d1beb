/*
 * Serves the sight-singing page, the exercises it plays and the results it sends back. Results are
 * kept per user as a map from exercise id to whether the singing was good. The exercise list reads
 * that map to separate sung from unsung exercises, and the progress figures count its entries. A
 * posted result adds to the same map, so it changes what later lists and figures show.
 */
import { join } from 'node:path'
import { sightSinging } from '@contract/questions/sightSinging'
import { file, implement, ok, refuse } from '../../../kernel/endpoint'
import { shuffled } from '../../../kernel/random'
import {
  exerciseOf,
  exerciseRecord,
  exercises,
  singingPoints,
  subjectOf,
  wantedExercises,
  type SingingExercise,
} from '../exercises'
import { saveSungResult, sungResultsOf, type SungResults } from '../sungExercises'

/**
 * Having a result is what counts here, good or bad, so a badly sung exercise is no longer unsung.
 */
const unsung = (sung: SungResults) => exercises.filter(({ id }) => !sung.has(id))

/** Which exercises each way into sight singing leads to. */
const exercisesByStatus = new Map<string, (sung: SungResults) => SingingExercise[]>([
  ['random', () => shuffled(exercises)],
  ['order', unsung],
  ['undone', (sung) => shuffled(unsung(sung))],
  ['done', (sung) => exercises.filter(({ id }) => sung.has(id))],
])

const pageFile = (type: string, name: string) =>
  file(`${type}; charset=utf-8`, { path: join(import.meta.dirname, '../solfeggio', name) })

export default implement(sightSinging, {
  'POST /questionInfoController/GetSightsingingDoneUndone': ({ user }) => {
    // The values are booleans, so `filter(Boolean)` keeps the good results while the length counts
    // both kinds.
    const results = [...sungResultsOf(user.userCode).values()]
    const passed = results.filter(Boolean).length
    // The rate is a percentage with two decimals: 2 good of 3 gives round(6666.67) / 100 = 66.67.
    // Without results it is 0, which avoids dividing by zero.
    return ok({
      doneCount: results.length,
      undoneCount: exercises.length - results.length,
      passRate: results.length ? Math.round((passed / results.length) * 10_000) / 100 : 0,
    })
  },

  'POST /questionInfoController/GetKnowledgePointName': ({ fields }) =>
    ok(
      singingPoints
        .filter((point) => subjectOf(point) === fields.name)
        .map(({ id, levels }) => ({
          KnowledgePointID: id,
          KnowledgePointName: levels.slice(levels.length > 3 ? -2 : 1).join(' · '),
        })),
    ),

  'GET /solfeggio/index.html': () => pageFile('text/html', 'index.html'),
  'GET /solfeggio/index.js': () => pageFile('text/javascript', 'index.js'),

  'GET /solfeggio/exercises': ({ fields: { id, status, knowledgePointID }, user }) => {
    // An id takes precedence over the status, and an unknown id gives an empty list, not an error.
    // A status that is not in the map falls through to the knowledge point, and with an empty
    // point id `wantedExercises` returns the whole list.
    const chosen = id
      ? [exerciseOf(id) ?? []].flat()
      : (exercisesByStatus.get(status)?.(sungResultsOf(user.userCode)) ?? wantedExercises(knowledgePointID))
    // `exerciseRecord` percent-encodes the title; this page gets it plain, so the override must
    // come after the spread.
    return ok(chosen.map((exercise) => ({ ...exerciseRecord(exercise), contentSummary: exercise.title })))
  },

  'POST /solfeggio/result': ({ fields, user }) => {
    // The field is a string while exercise ids are numbers, so the id saved is the one of the
    // exercise found.
    const { id } = exerciseOf(fields.id) ?? refuse('没有找到这条练习')
    saveSungResult(user.userCode, id, fields.isGood)
    return ok()
  },
})
