import { getStorage, setStorage } from '@/shell/storage'

const STORAGE_KEY = 'pageRefreshFlags'

function loadFlags() {
  const stored = getStorage(STORAGE_KEY)
  return (stored && typeof stored === 'object' ? stored : {}) as Record<string, boolean>
}

/** Named flags by which one page asks another to reload when it is next shown. */
export const refreshManager = {
  setRefreshFlags(names: string[], value = true) {
    setStorage(STORAGE_KEY, { ...loadFlags(), ...Object.fromEntries(names.map((name) => [name, value])) })
  },
  needRefresh: (name: string) => loadFlags()[name] === true,
  clearRefreshFlag(name: string) {
    if (this.needRefresh(name)) this.setRefreshFlags([name], false)
  },
}
