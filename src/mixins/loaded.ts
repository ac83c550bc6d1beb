import { ref, shallowRef } from 'vue'

/** Loads data for a page. The latest request wins; previous data stays while loading and after a failure. */
export function useLoaded<T, Args extends unknown[]>(load: (...args: Args) => Promise<T | undefined>) {
  const data = shallowRef<T>()
  const state = ref<'loading' | 'ready' | 'failed'>('loading')
  let latest = 0

  async function reload(...args: Args) {
    const requestId = (latest += 1)
    state.value = 'loading'
    try {
      const loaded = await load(...args)
      if (requestId !== latest || loaded === undefined) return
      data.value = loaded
      state.value = 'ready'
    } catch {
      if (requestId === latest) state.value = 'failed'
    }
  }

  return { data, state, reload }
}
