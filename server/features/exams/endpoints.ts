/*
 * Joins the exam endpoints of four modules into one list.
 */
import candidates from './endpoints/candidates'
import handIn from './endpoints/handIn'
import rooms from './endpoints/rooms'
import scoring from './endpoints/scoring'

export default [...rooms, ...handIn, ...scoring, ...candidates]
