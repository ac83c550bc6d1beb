import { defineStore } from '@/store/pinia'
import { actions } from './actions'
import { getters } from './getters'
import { initialState } from './state'

/** A local model of the points system on sample data. No screen reads it: they use `usePointsStore`. */
export const useVelmoraStore = defineStore('velmora', { state: initialState, getters, actions })
