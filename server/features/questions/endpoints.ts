/*
 * Joins the endpoints of the eight modules into one flat list, in which no trace of the module is
 * left.
 */
import aiQuiz from './endpoints/aiQuiz'
import bank from './endpoints/bank'
import collection from './endpoints/collection'
import media from './endpoints/media'
import mistakes from './endpoints/mistakes'
import practice from './endpoints/practice'
import sightSinging from './endpoints/sightSinging'
import training from './endpoints/training'

export default [aiQuiz, bank, collection, media, mistakes, practice, sightSinging, training].flat()
