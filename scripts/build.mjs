/*
 * Builds the app when dist/ doesn't match the current sources.
 */
import { buildIfChanged } from './setup.mjs'

buildIfChanged()
