import { randomBytes } from 'node:crypto'
import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { WebSocket } from 'ws'
import { accountOf, accountOfToken, type Account } from './accounts'
import { resettable } from './state'
import { takeFault } from './testControls'

/** The SignalR JSON hub protocol: records of JSON text, each ended by this character. */
const SEPARATOR = '\u001E'
const recordTypes = { invocation: 1, completion: 3, ping: 6, close: 7 }
const PING_INTERVAL = 15_000

interface HubRecord {
  type?: number
  target?: string
  arguments?: unknown[]
  invocationId?: string
  protocol?: string
}

export interface Caller {
  user: Account
  /** Calls a method of this client. */
  call: (method: string, ...args: unknown[]) => void
}

type Methods = Record<string, (caller: Caller, ...args: unknown[]) => unknown>

/** Who asked for a connection id may open a socket with it. */
const negotiated = resettable(() => new Map<string, string>())

function accountBehind({ query, headers }: FastifyRequest) {
  const { userCode, token, access_token, id = '' } = query as Record<string, string>
  const bearer = headers.authorization?.replace(/^Bearer /, '')
  const account = accountOfToken(token ?? access_token ?? bearer) ?? accountOf(negotiated.current.get(id))
  return userCode === undefined || userCode === account?.userCode ? account : undefined
}

/** Speaks the protocol with one client. */
function connect(socket: WebSocket, user: Account, path: string, methods: Methods): Caller {
  const send = (record: object) => socket.send(JSON.stringify(record) + SEPARATOR)
  const caller: Caller = {
    user,
    call: (method, ...args) => send({ type: recordTypes.invocation, target: method, arguments: args }),
  }
  let isGreeted = false

  function greet({ protocol }: HubRecord) {
    isGreeted = protocol === 'json'
    send(isGreeted ? {} : { error: `不支持的协议：${protocol}` })
    if (!isGreeted) socket.close()
  }

  async function run(target: string, args: unknown[]) {
    try {
      if (!Object.hasOwn(methods, target)) throw new Error(`没有方法 ${target}`)
      return { result: (await methods[target]!(caller, ...args)) ?? null }
    } catch (error) {
      return { error: (error as Error).message }
    }
  }

  async function answer({ target = '', arguments: args = [], invocationId }: HubRecord) {
    const outcome = await run(target, args)
    if (invocationId === undefined) return
    const fault = await takeFault(path)
    if (fault?.drop) socket.terminate()
    else send({ type: recordTypes.completion, invocationId, ...outcome })
  }

  function read(text: string) {
    const record = JSON.parse(text) as HubRecord
    if (!isGreeted) greet(record)
    else if (record.type === recordTypes.invocation) void answer(record)
    else if (record.type === recordTypes.close) socket.close()
  }

  const pings = setInterval(() => send({ type: recordTypes.ping }), PING_INTERVAL)
  socket.on('close', () => clearInterval(pings))
  socket.on('message', (data) => {
    try {
      String(data).split(SEPARATOR).filter(Boolean).forEach(read)
    } catch {
      socket.close()
    }
  })
  return caller
}

/** A hub under `path`: its methods as a table, and its clients by user. */
export function createHub(path: string, methods: Methods) {
  const callers = new Set<Caller>()

  const register = (app: FastifyInstance) => {
    app.addHook('preHandler', async (request, reply) => {
      if (!accountBehind(request)) return reply.status(401).send({ code: 401, message: '登录已失效，请重新登录' })
    })
    app.post(`${path}/negotiate`, (request) => {
      const connectionId = randomBytes(24).toString('base64url')
      negotiated.current.set(connectionId, accountBehind(request)!.userCode)
      return {
        connectionId,
        connectionToken: connectionId,
        negotiateVersion: 1,
        availableTransports: [{ transport: 'WebSockets', transferFormats: ['Text'] }],
      }
    })
    app.get(path, { websocket: true }, (socket, request) => {
      const caller = connect(socket, accountBehind(request)!, path, methods)
      callers.add(caller)
      socket.on('close', () => callers.delete(caller))
    })
  }
  return { register, clientsOf: (userCode: string) => [...callers].filter(({ user }) => user.userCode === userCode) }
}
