/** Yields how to run work after the earlier work of the same key, whether that succeeded or not. */
export function createQueues() {
  const latest = new Map<string, Promise<unknown>>()

  return async <Result>(key: string, work: () => Promise<Result>) => {
    const turn = (latest.get(key) ?? Promise.resolve()).then(work, work)
    latest.set(key, turn)
    try {
      return await turn
    } finally {
      if (latest.get(key) === turn) latest.delete(key)
    }
  }
}
