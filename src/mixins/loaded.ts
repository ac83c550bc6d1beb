import { computed, ref, shallowRef } from 'vue'

export type LoadState = 'loading' | 'ready' | 'failed'

const areSame = (a: unknown[], b: unknown[]) => a.length === b.length && a.every((value, index) => value === b[index])

/**
 * Loads data for a page; `LoadedContent` shows it. The latest request wins, and null counts as a failure.
 * Previous data stays while loading, and after a failure unless it was loaded for other arguments.
 */
export function useLoaded<T, Args extends unknown[]>(load: (...args: Args) => Promise<T | null | undefined>) {
  const data = shallowRef<T>()
  const state = ref<LoadState>('loading')
  /** From the end of the first request on, also while a later one runs. */
  const hasSettled = computed<boolean>((had) => had || state.value !== 'loading')
  let latestArgs: Args | undefined
  let dataArgs: unknown[] = []

  async function reload(...args: Args) {
    latestArgs = args
    state.value = 'loading'
    const loaded = await load(...args).catch(() => null)
    if (args !== latestArgs || loaded === undefined) return
    if (loaded !== null || !areSame(args, dataArgs)) data.value = loaded ?? undefined
    dataArgs = args
    state.value = loaded === null ? 'failed' : 'ready'
  }

  /** Repeats the latest request. */
  const retry = async () => latestArgs && reload(...latestArgs)

  return { data, state, hasSettled, reload, retry }
}
