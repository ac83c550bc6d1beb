import * as v from 'valibot'
import { data, endpoint, publicFile } from '../endpoint'
import { optionalText, text } from '../fields'
import type { SightSingingQuestion } from './records'

export interface SingingCounts {
  doneCount: number
  undoneCount: number
  /** In percent. */
  passRate: number
}

export interface KnowledgePoint {
  KnowledgePointID: string
  KnowledgePointName: string
}

export const sightSinging = {
  'POST /questionInfoController/GetSightsingingDoneUndone': endpoint({}, data<SingingCounts>()),
  /** The points of one subject, with names short enough for a chip. */
  'POST /questionInfoController/GetKnowledgePointName': endpoint({ name: optionalText(128) }, data<KnowledgePoint[]>()),
  'GET /solfeggio/index.html': publicFile({}),
  'GET /solfeggio/index.js': publicFile({}),
  /** A single exercise by its id, those that the status names, or those of a knowledge point. Titles are not encoded. */
  'GET /solfeggio/exercises': endpoint(
    { id: optionalText(16), status: optionalText(16), knowledgePointID: optionalText(16) },
    data<SightSingingQuestion[]>(),
  ),
  'POST /solfeggio/result': endpoint({ id: text(16), isGood: v.boolean() }, data()),
}
