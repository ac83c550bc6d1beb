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

/** How many milliseconds of work a sender may ask for before it is the next one's turn. */
const TIME_OF_SENDER = 8
/** How many of them the event loop spends at a time. It lets in a single new connection each time round. */
const TIME_OF_ROUND = 3

/** By sender, in the order of their next turns. Everybody's first request comes before anybody's second. */
const waiting = new Map<string, { requests: (() => void)[]; time: number }>()

async function beginInTurn() {
  await setImmediate()
  let roundStart = performance.now()
  // Also visits whoever comes meanwhile.
  for (const [sender, { requests, time }] of waiting) {
    let timeLeft = time
    do {
      const start = performance.now()
      requests.shift()!()
      // Runs after all that the request does at once.
      await new Promise<void>((resolve) => process.nextTick(resolve))
      const end = performance.now()
      timeLeft -= end - start
      if (end - roundStart < TIME_OF_ROUND) continue
      await setImmediate()
      roundStart = performance.now()
    } while (requests.length && timeLeft > 0)
    waiting.delete(sender)
    if (requests.length) waiting.set(sender, { requests, time: TIME_OF_SENDER })
  }
}

/** Waits until it is this sender's turn to keep the process busy. */
export const nextTurn = (sender: string) =>
  new Promise<void>((begin) => {
    if (!waiting.size) void beginInTurn()
    const own = waiting.get(sender)
    if (own) own.requests.push(begin)
    else waiting.set(sender, { requests: [begin], time: 0 })
  })
