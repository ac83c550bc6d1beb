import aiQuiz from './endpoints/aiQuiz'
import collections from './endpoints/collections'
import mistakes from './endpoints/mistakes'
import practice from './endpoints/practice'
import practiceSounds from './endpoints/practiceSounds'
import questionBank from './endpoints/questionBank'
import questionMedia from './endpoints/questionMedia'
import sightSinging from './endpoints/sightSinging'
import solfeggio from './endpoints/solfeggio'
import training from './endpoints/training'
import { routesOf } from './legacy'

export default [
  aiQuiz,
  collections,
  mistakes,
  practice,
  practiceSounds,
  questionBank,
  questionMedia,
  sightSinging,
  solfeggio,
  training,
].flatMap(routesOf)
