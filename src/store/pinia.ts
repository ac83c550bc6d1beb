import { createPinia, setActivePinia } from 'pinia'

/** Starts with the first store: the sign-in page needs none. */
setActivePinia(createPinia())

export { defineStore } from 'pinia'
