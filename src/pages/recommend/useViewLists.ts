import { ref, shallowRef } from 'vue'
import type { LoadState } from '@/mixins/loaded'
import { useAppEvent } from '@/shell/appEvents'

type Loaders<Lists> = { [Name in keyof Lists]: () => Promise<Lists[Name] | undefined> }

/** The lists of a view, loaded side by side, for `LoadedContent`. A list whose request fails stays as it was. */
export function useViewLists<Lists extends Record<string, unknown[]>>(
  loaders: Loaders<Lists>,
  cache?: { stored: Partial<NoInfer<Lists>> | undefined; save: (lists: Partial<NoInfer<Lists>>) => void },
) {
  const data = shallowRef<Partial<Lists> | undefined>(cache?.stored)
  const state = ref<LoadState>('loading')
  let running: Promise<boolean> | undefined

  async function load() {
    state.value = 'loading'
    const entries = await Promise.all(
      Object.entries(loaders as Loaders<Record<string, unknown[]>>).map(
        async ([name, loader]) => [name, await loader().catch(() => undefined)] as const,
      ),
    )
    const loaded = entries.filter(([, list]) => Array.isArray(list))
    const isComplete = loaded.length === entries.length
    if (loaded.length) data.value = { ...data.value, ...Object.fromEntries(loaded) } as Partial<Lists>
    if (isComplete) cache?.save(data.value!)
    state.value = isComplete ? 'ready' : 'failed'
    return isComplete
  }

  /** Resolves to whether every list came; a refresh during another one joins it. */
  const refresh = () => (running ??= load().finally(() => (running = undefined)))

  useAppEvent('coursesChanged', refresh)
  useAppEvent('updateUserInfo', refresh)

  return { data, state, refresh, retry: refresh }
}
