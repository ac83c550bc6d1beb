import { DAY, localTime, now } from '../../kernel/clock'
import { exercises as seeds, type Exercise } from './content/sightSinging'
import { countSingers, type SungResults } from './sungExercises'

interface SingingPoint {
  id: string
  /** From the subject to the finest level. */
  levels: string[]
  place: number
}

export interface SingingExercise extends Exercise {
  id: number
  point: SingingPoint
  createdAt: number
}

export const singingPoints: SingingPoint[] = Object.keys(seeds).map((name, place) => ({
  id: `11${String(place + 1).padStart(2, '0')}`,
  levels: name.split('-'),
  place: place + 1,
}))

const nameOf = ({ levels }: SingingPoint) => levels.join('-')

/** Stored results refer to the ids: add exercises after the last one. */
export const exercises: SingingExercise[] = singingPoints
  .flatMap((point) => seeds[nameOf(point)]!.map((exercise) => ({ ...exercise, point })))
  .map((exercise, place) => ({ ...exercise, id: 9001 + place, createdAt: now() - place * 2 * DAY }))

export const exerciseOf = (id: string) => exercises.find((exercise) => String(exercise.id) === id)

/** The points below a name, which ends with a whole level. */
export const pointsBelow = (name: string) => singingPoints.filter((point) => `${nameOf(point)}-`.startsWith(`${name}-`))

/** Some lists send the names that they want as "['…','…']". */
const namesIn = (value: string) => [...value.matchAll(/'([^']+)'/g)].map(([, name]) => name!)

/** Exercises of the wanted knowledge points, or all of them. */
export function wantedExercises(pointID: string, wanted = '') {
  if (pointID) return exercises.filter(({ point }) => point.id === pointID)
  if (!wanted) return exercises
  const names = wanted.startsWith('[') ? namesIn(wanted) : [wanted]
  const points = new Set(names.flatMap(pointsBelow))
  return exercises.filter(({ point }) => points.has(point))
}

/** What a student chooses first: "调式音阶", "模唱", "视唱训练", "历年真题". */
export const subjectOf = ({ levels }: SingingPoint) => levels[levels.length > 3 ? 1 : 0]!

/** A knowledge point with the student's progress. */
export function singingTile(point: SingingPoint, sung: SungResults) {
  const list = exercises.filter((exercise) => exercise.point === point)
  const [, , , part4, part5] = point.levels
  return {
    KnowledgePointID: point.id,
    KnowledgePointName: nameOf(point),
    SerialNumber: String(point.place),
    totalQuestions: list.length,
    totalRecords: list.filter(({ id }) => sung.has(id)).length,
    path: `/static/question/singing/${point.id}.svg`,
    part4,
    part5,
  }
}

export const exerciseRecord = ({ id, title, level, point, createdAt }: SingingExercise) => ({
  id,
  questionID: `TK_1_${id}`,
  questionTypeID: 5,
  sectionIDName: '视唱',
  difficulty: level,
  contentSummary: encodeURIComponent(title),
  contentSummaryVlue: encodeURIComponent(title),
  memo: point.levels.slice(1).join(' · '),
  sheet_musicUrl: `static/solfeggio/score/${id}.svg`,
  knowledgePointIDName: nameOf(point),
  playCount: countSingers(id),
  creatTime: localTime(createdAt),
})

/** The subjects as tiles of special training. */
export function singingSubjects(sung: SungResults) {
  const subjects = [...new Set(singingPoints.map(subjectOf))]
  return subjects.map((subject) => {
    const tiles = singingPoints.filter((point) => subjectOf(point) === subject).map((point) => singingTile(point, sung))
    const sum = (count: 'totalQuestions' | 'totalRecords') => tiles.reduce((total, tile) => total + tile[count], 0)
    const { KnowledgePointID, path } = tiles[0]!
    return {
      knowledge_point_name: subject,
      KnowledgePointID,
      totalQuestions: sum('totalQuestions'),
      totalRecords: sum('totalRecords'),
      path,
    }
  })
}
