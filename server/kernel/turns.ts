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

/** Waits until it is this sender's turn: each turn of the event loop has room for one request of his. */
export const nextTurn = (sender: string) =>
  new Promise<void>((begin) => {
    void inLoopTurn(sender, () => {
      begin()
      return setImmediate()
    })
  })

/** How many milliseconds of each turn of the event loop a sender may take. */
const FREE_TIME = 4
/** What any request takes before and after its own work. */
const OVERHEAD = 0.1

/** Of each sender in this turn of the event loop. */
const busyTimes = new Map<string, number>()

function addTime(sender: string, time: number) {
  if (!busyTimes.size) void setImmediate().then(() => busyTimes.clear())
  busyTimes.set(sender, (busyTimes.get(sender) ?? 0) + time)
}

/** Lets a request begin once what its sender asks for has kept the process busy for no longer than that. */
export async function whenFree(sender: string) {
  while ((busyTimes.get(sender) ?? 0) > FREE_TIME) await setImmediate()
  addTime(sender, OVERHEAD)
}

/** Counts how long work keeps the process busy against its sender. */
export function countTime<Result>(sender: string, work: () => Result) {
  const start = performance.now()
  try {
    return work()
  } finally {
    addTime(sender, performance.now() - start)
  }
}
