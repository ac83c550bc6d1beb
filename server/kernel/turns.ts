import { setImmediate } from 'node:timers/promises'

/**
 * Yields how to run work when it is its turn: `places` at a time, `placesOfOwner` of them for one owner. Owners take
 * turns, so who sends a hundred waits behind himself.
 */
export function createTurns(places: number, placesOfOwner = places) {
  /** In the order of the owners' next turns. */
  const waiting = new Map<string, (() => void)[]>()
  const running = new Map<string, number>()
  let busy = 0

  function startNext() {
    if (busy === places) return
    for (const [owner, starts] of waiting) {
      const ownBusy = running.get(owner) ?? 0
      if (ownBusy === placesOfOwner) continue
      const start = starts.shift()!
      waiting.delete(owner)
      if (starts.length) waiting.set(owner, starts)
      running.set(owner, ownBusy + 1)
      busy++
      return start()
    }
  }

  function leave(owner: string) {
    busy--
    const ownBusy = running.get(owner)! - 1
    if (ownBusy) running.set(owner, ownBusy)
    else running.delete(owner)
    startNext()
  }

  return async <Result>(owner: string, work: () => Result | Promise<Result>) => {
    await new Promise<void>((start) => {
      if (!waiting.get(owner)?.push(start)) waiting.set(owner, [start])
      startNext()
    })
    try {
      return await work()
    } finally {
      leave(owner)
    }
  }
}

const inLoopTurn = createTurns(8, 1)

/**
 * Waits until it is this sender's turn to keep the process busy. Each turn of the event loop has room for one request
 * of a sender, so that others are served in between, however many one has under way.
 */
export const nextTurn = (sender: string) =>
  new Promise<void>((begin) => {
    void inLoopTurn(sender, () => {
      begin()
      return setImmediate()
    })
  })
