import { randomBytes } from 'node:crypto'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import * as v from 'valibot'
import type { WebSocket } from 'ws'
import type { Account } from './accounts'
import { MINUTE } from './clock'
import { transaction } from './database'
import { Refusal, refuse } from './endpoint'
import { onReset } from './reset'
import { SESSION_ENDED } from './routing'
import { accountOfSession, hashToken, sessionEvents } from './sessions'
import { takeFault } from './testControls'

/** The SignalR JSON hub protocol: records of JSON text, each ended by this character. */
const SEPARATOR = '\u001E'
const recordTypes = { invocation: 1, completion: 3, ping: 6, close: 7 }
const PING_INTERVAL = 15_000
const POLICY_VIOLATION = 1008

export const MAX_FRAME_BYTES = 256 * 1024

const shortText = v.pipe(v.string(), v.maxLength(100))
const recordSchema = v.object({
  type: v.optional(v.number()),
  protocol: v.optional(shortText),
  target: v.optional(shortText, ''),
  invocationId: v.optional(shortText),
  arguments: v.optional(v.pipe(v.array(v.unknown()), v.maxLength(10)), []),
})
type HubRecord = v.InferOutput<typeof recordSchema>

export interface HubClient {
  user: Account
  /** Calls a method of this client. */
  call: (method: string, ...args: unknown[]) => void
}

interface HubOptions {
  /** Each runs in one transaction. Arguments are outside input: `parse` them. A refusal reaches the caller. */
  methods: Record<string, (client: HubClient, ...args: unknown[]) => unknown>
  onConnect?: (client: HubClient) => void
  onDisconnect?: (client: HubClient) => void
}

/** Connection ids with the session that asked for them; each opens one socket. */
const negotiated = new Map<string, string>()

const connectionIdOf = ({ query }: FastifyRequest) => String((query as { id?: unknown }).id)

function sessionOf(request: FastifyRequest) {
  const { userCode, token, access_token } = request.query as Record<string, unknown>
  const ownToken = token ?? access_token ?? request.headers.authorization?.replace(/^Bearer /, '')
  const tokenHash = ownToken ? hashToken(String(ownToken)) : (negotiated.get(connectionIdOf(request)) ?? '')
  const user = accountOfSession(tokenHash)
  return user && (userCode === undefined || userCode === user.userCode) ? { user, tokenHash } : undefined
}

async function requireSession(request: FastifyRequest, reply: FastifyReply) {
  if (!sessionOf(request)) return reply.status(401).send(SESSION_ENDED)
}

function negotiate(request: FastifyRequest) {
  const connectionId = randomBytes(24).toString('base64url')
  negotiated.set(connectionId, sessionOf(request)?.tokenHash ?? '')
  setTimeout(() => negotiated.delete(connectionId), MINUTE).unref()
  return {
    connectionId,
    connectionToken: connectionId,
    negotiateVersion: 1,
    availableTransports: [{ transport: 'WebSockets', transferFormats: ['Text'] }],
  }
}

/** No error of a feature's code reaches the process. */
function attempt(name: string, work: () => unknown) {
  try {
    return { result: transaction(work) ?? null }
  } catch (error) {
    if (error instanceof Refusal) return { error: error.message }
    console.error(name, error)
    return { error: '服务器内部错误' }
  }
}

export type Hub = ReturnType<typeof createHub>

/** A hub under `path`: its methods as a table, and its clients by user. */
export function createHub(path: string, { methods, onConnect, onDisconnect }: HubOptions) {
  const sockets = new Map<WebSocket, string>()
  const clients = new Map<string, HubClient[]>()
  const clientsOf = (userCode: string) => clients.get(userCode) ?? []

  function closeSockets(tokenHash?: string) {
    for (const [socket, own] of sockets) if (!tokenHash || own === tokenHash) socket.close(POLICY_VIOLATION)
  }
  sessionEvents.on('ended', closeSockets)
  onReset(closeSockets)

  function connect(socket: WebSocket, user: Account, tokenHash: string) {
    const { userCode } = user
    const send = (record: object) => socket.send(JSON.stringify(record) + SEPARATOR)
    const client: HubClient = {
      user,
      call: (method, ...args) => send({ type: recordTypes.invocation, target: method, arguments: args }),
    }
    let isGreeted = false

    function greet({ protocol }: HubRecord) {
      isGreeted = protocol === 'json'
      send(isGreeted ? {} : { error: `不支持的协议：${protocol}` })
      if (!isGreeted) return socket.close()
      clients.set(userCode, [...clientsOf(userCode), client])
      attempt(`${path} connect`, () => onConnect?.(client))
    }

    async function invoke({ target, arguments: args, invocationId }: HubRecord) {
      const method = Object.hasOwn(methods, target) ? methods[target]! : () => refuse(`没有方法 ${target}`)
      const outcome = attempt(`${path} ${target}`, () => method(client, ...args))
      if (invocationId === undefined) return
      const fault = await takeFault(path)
      if (fault?.drop) socket.terminate()
      else send({ type: recordTypes.completion, invocationId, ...outcome })
    }

    function read(text: string) {
      if (socket.readyState !== socket.OPEN) return
      const record = v.parse(recordSchema, JSON.parse(text))
      if (!isGreeted) greet(record)
      else if (record.type === recordTypes.invocation) invoke(record).catch(() => socket.terminate())
      else if (record.type === recordTypes.close) socket.close()
    }

    const pings = setInterval(() => {
      if (accountOfSession(tokenHash)) send({ type: recordTypes.ping })
      else socket.close(POLICY_VIOLATION)
    }, PING_INTERVAL)

    sockets.set(socket, tokenHash)
    socket.on('message', (data) => {
      try {
        String(data).split(SEPARATOR).filter(Boolean).forEach(read)
      } catch {
        socket.close(POLICY_VIOLATION)
      }
    })
    socket.on('close', () => {
      clearInterval(pings)
      sockets.delete(socket)
      const others = clientsOf(userCode).filter((other) => other !== client)
      if (others.length) clients.set(userCode, others)
      else clients.delete(userCode)
      if (isGreeted) attempt(`${path} disconnect`, () => onDisconnect?.(client))
    })
  }

  function register(app: FastifyInstance) {
    app.post(`${path}/negotiate`, { onRequest: requireSession }, negotiate)
    app.get(path, { websocket: true, onRequest: requireSession }, (socket, request) => {
      const session = sessionOf(request)
      negotiated.delete(connectionIdOf(request))
      if (session) connect(socket, session.user, session.tokenHash)
      else socket.close(POLICY_VIOLATION)
    })
  }

  return { register, clientsOf }
}
