/*
 * Exports a map of chapters by string key, initially empty.
 */
import type { Chapters } from '../question'

export const school: Record<string, Chapters> = {}
