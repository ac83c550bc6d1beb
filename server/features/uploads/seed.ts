/*
 * Starts the daily sweep, which then schedules each next one itself.
 */
import { DAY, now } from '../../kernel/clock'
import { scheduleSweep } from './sweep'

export default () => scheduleSweep('', now() + DAY)
