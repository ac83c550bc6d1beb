/*
 * Checks the fairness of `nextTurn` and the limits of `createTurns` by counting who gets served
 * when. The queue behind `nextTurn` is shared by the whole module, so the tests wait for all they
 * have queued before they end.
 */
import { setImmediate } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { createTurns, nextTurn } from './turns'

/** Keeps the process busy for a millisecond once it is its turn. */
async function work(sender: string) {
  await nextTurn(sender)
  const start = performance.now()
  while (performance.now() - start < 1);
}

test('who has a thousand requests under way waits behind himself, and others are served in between', async () => {
  const order: string[] = []
  const ask = async (sender: string) => {
    await nextTurn(sender)
    order.push(sender)
  }
  // All thousand are queued before `b` and `c` ask. The first visit to `a` serves one request,
  // then `b` and `c` have their turns.
  const many = Array.from({ length: 1000 }, () => ask('a'))
  await Promise.all([ask('b'), ask('c')])
  expect(order.length).toBeLessThan(6)
  await Promise.all(many)
})

test('new connections are let in while many senders keep the process busy', async () => {
  let [done, most] = [0, 0]
  const all = Promise.all(Array.from({ length: 100 }, (_item, sender) => work(String(sender)).then(() => done++)))
  while (done < 100) {
    const before = done
    await setImmediate()
    most = Math.max(most, done - before)
  }
  // At a millisecond each, about three pieces fit into a round of 3 ms; the bound leaves room for
  // slow machines.
  expect(most).toBeLessThan(8)
  await all
})

test('work runs side by side as far as there are places, also after some has failed', async () => {
  const inTurn = createTurns(3, 2)
  let [running, most] = [0, 0]
  const work = async (fails: boolean) => {
    most = Math.max(most, ++running)
    await new Promise((resolve) => setTimeout(resolve, 1))
    running--
    if (fails) throw new Error('failed')
  }
  const runAll = (...owners: string[]) =>
    Promise.allSettled(
      owners.flatMap((owner) => [true, false, true, false].map((fails) => inTurn(owner, () => work(fails)))),
    )
  await runAll('a')
  expect([running, most]).toEqual([0, 2])
  await runAll('a', 'b')
  // Two places for `a` and one for `b` fill all three. Had failed work kept its place, this second
  // run would hang.
  expect([running, most]).toEqual([0, 3])
})
