/*
 * Spreads eight route tables into one default export; where two share a key, the later spread
 * wins, so keys must stay distinct.
 */
import { bank } from './questions/bank'
import { collection } from './questions/collection'
import { media } from './questions/media'
import { mistakes } from './questions/mistakes'
import { practice } from './questions/practice'
import { sightSinging } from './questions/sightSinging'
import { aiQuiz, training } from './questions/training'

export default { ...bank, ...practice, ...mistakes, ...collection, ...training, ...aiQuiz, ...sightSinging, ...media }
