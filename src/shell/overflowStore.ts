import { createStore, del, get, set } from 'idb-keyval'

const store = createStore('tolvar-overflow', 'values')

/** IndexedDB storage for values too large for localStorage. Writes resolve once their transaction has committed. */
export const overflowStore = {
  get: async (key: string) => get<string>(key, store),
  put: async (key: string, text: string) => set(key, text, store),
  remove: async (key: string) => del(key, store),
}
