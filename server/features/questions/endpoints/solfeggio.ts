import { readFileSync } from 'node:fs'
import { shuffled } from '../../../kernel/random'
import { bookOf } from '../books'
import { exerciseOf, exerciseRecord, exercises, wantedExercises, type SingingExercise } from '../exercises'
import { file, ok, open, refuse, type Call, type Endpoints } from '../legacy'

/** Which exercises each way into sight singing leads to. */
const choices: Record<string, (isSung: (exercise: SingingExercise) => boolean) => SingingExercise[]> = {
  random: () => shuffled(exercises),
  order: (isSung) => exercises.filter((exercise) => !isSung(exercise)),
  undone: (isSung) => shuffled(exercises.filter((exercise) => !isSung(exercise))),
  done: (isSung) => exercises.filter(isSung),
}

/** A single exercise by its id, those of a knowledge point, or those that the status names. */
function chosen({ query, user }: Call) {
  const { id, knowledgePointID, status = '' } = query
  if (id) return [exerciseOf(id)].filter((exercise) => exercise !== undefined)
  const { sung } = bookOf(user)
  const choose = choices[status] ?? (() => wantedExercises({ KnowledgePointID: knowledgePointID }))
  return choose((exercise) => sung.has(exercise.id))
}

/** The web page for sight singing and what it asks for. */
export default {
  'GET /solfeggio/index.html': open(() =>
    file('text/html; charset=utf-8', readFileSync(new URL('../solfeggio.html', import.meta.url))),
  ),

  'GET /solfeggio/exercises': (call) =>
    ok(chosen(call).map((exercise) => ({ ...exerciseRecord(exercise), contentSummary: exercise.title }))),

  'POST /solfeggio/result': ({ fields, user }) => {
    const exercise = exerciseOf(fields.id)
    if (!exercise) return refuse('没有找到这条练习')
    bookOf(user).sung.set(exercise.id, fields.isGood === true)
    return ok()
  },
} satisfies Endpoints
