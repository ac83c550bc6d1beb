/*
 * Measures how far one account's load on the chat hub delays another user's requests. Ten loops
 * keep the hub busy for ten seconds, while the second user asks for the message count again and
 * again, each time after the previous reply. The loops are awaited before the backend stops, so
 * none of them is still running against it.
 */
import { startBackend } from '../../tests/backend'
import { floodHub } from './support/hubFlood'
import { report } from './support/report'

const [attacker, user] = ['100101', '101001']
const SENDERS = 10
const SECONDS = 10

/** What somebody else waits for while one account floods the chat hub. */
const [backend, stop] = await startBackend()
const signIn = async (userCode: string) =>
  ((await backend.post('/user/loginPwd', { userCode, password: 'art12345' })) as { token: string }).token
const [attackerToken, token] = [await signIn(attacker), await signIn(user)]

const start = performance.now()
const isOver = () => performance.now() - start > SECONDS * 1000
const floods = Array.from({ length: SENDERS }, async () => {
  // A failed round is swallowed and followed by the next, which keeps up the load until the time
  // is over.
  while (!isOver()) await floodHub(backend.url, attackerToken).catch(() => undefined)
})
const times: number[] = []
while (!isOver()) {
  const before = performance.now()
  await fetch(`${backend.url}/queryMsgCount`, { method: 'POST', headers: { authorization: token } })
  times.push(performance.now() - before)
}
await Promise.all(floods)
stop()
times.sort((one, other) => one - other)
report(
  '99th percentile of a reply while one account floods the hub',
  times[Math.floor(times.length * 0.99)]!,
  'ms',
  1000,
)
report('  the slowest', times.at(-1)!, 'ms', 1000)
