import { ref, shallowRef } from 'vue'

/**
 * Something of the server that a page shows. The latest request wins; what stood before stays until it is answered,
 * and also when it fails. Nothing comes when the session has ended.
 */
export function useLoaded<T, Args extends unknown[]>(load: (...args: Args) => Promise<T | undefined>) {
  const data = shallowRef<T>()
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  let latest = 0

  async function reload(...args: Args) {
    const own = (latest += 1)
    state.value = 'loading'
    try {
      const loaded = await load(...args)
      if (own !== latest || loaded === undefined) return
      data.value = loaded
      state.value = 'ready'
    } catch {
      if (own === latest) state.value = 'failed'
    }
  }

  return { data, state, reload }
}
