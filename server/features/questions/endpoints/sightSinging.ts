import { perform } from '../../../media/notation/performance'
import { drawSystems } from '../../../media/notation/systems'
import { iconTile } from '../../../media/pictures/tile'
import { renderNotes } from '../../../media/sound/synth'
import { bookOf } from '../books'
import { exerciseOf, exercises, pointsBelow, singingPoints, singingTile, subjectOf } from '../exercises'
import { file, missing, ok, open, text, type Endpoints } from '../legacy'

export default {
  'POST /questionInfoController/GetSightsingingDoneUndone': ({ user }) => {
    const results = [...bookOf(user).sung.values()]
    const passed = results.filter(Boolean).length
    return ok({
      doneCount: results.length,
      undoneCount: exercises.length - results.length,
      passRate: results.length ? Math.round((passed / results.length) * 10_000) / 100 : 0,
    })
  },

  /** The points below a name such as "调式音阶和模唱-模唱"; other subjects than sight singing have none. */
  'POST /questionInfoController/GetKnowledgePointNameID': ({ fields, user }) => {
    const isSinging = ['', '1'].includes(text(fields.sectionID))
    return ok(isSinging ? pointsBelow(text(fields.name)).map((point) => singingTile(point, bookOf(user))) : [])
  },

  /** The points of one subject, with names short enough for a chip. */
  'POST /questionInfoController/GetKnowledgePointName': ({ fields }) =>
    ok(
      singingPoints
        .filter((point) => subjectOf(point) === text(fields.name))
        .map(({ id, levels }) => ({
          KnowledgePointID: id,
          KnowledgePointName: levels.slice(levels.length > 3 ? -2 : 1).join(' · '),
        })),
    ),

  'GET /static/question/singing/:name': open(({ params }) => {
    const place = singingPoints.findIndex(({ id }) => `${id}.svg` === params.name)
    return place < 0 ? missing() : file('image/svg+xml', iconTile('music', place))
  }),

  'GET /static/solfeggio/score/:name': open(({ params }) => {
    const exercise = exerciseOf(params.name!.replace('.svg', ''))
    return exercise ? file('image/svg+xml', drawSystems(exercise.score)) : missing()
  }),

  'GET /static/solfeggio/sound/:name': open(({ params }) => {
    const exercise = exerciseOf(params.name!.replace('.mp3', ''))
    return exercise ? file('audio/wav', renderNotes(perform({ ...exercise.score, bpm: exercise.bpm }))) : missing()
  }),
} satisfies Endpoints
