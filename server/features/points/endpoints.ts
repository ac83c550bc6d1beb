/*
 * Joins the points endpoints into one list; the bare import runs the test setters' registration.
 */
import dressing from './endpoints/dressing'
import ledger from './endpoints/ledger'
import lottery from './endpoints/lottery'
import signIn from './endpoints/signIn'
import tasks from './endpoints/tasks'
import './testSetters'

export default [...ledger, ...signIn, ...tasks, ...lottery, ...dressing]
