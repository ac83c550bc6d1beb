/*
 * Serves SignalR-style hubs over WebSockets. A client may first post to `negotiate` for a
 * connection id, then opens a socket with that id or its own token; both routes require a session.
 * The first record on a socket is its greeting, and later invocations each run in a transaction,
 * whose messages leave after the commit and before the answer. Each hub keeps its open sockets in
 * `connections` and its greeted clients in `clients`; `end` takes a socket out of both, whether it
 * closed, failed or lost its session.
 */
import { randomBytes } from 'node:crypto'
import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import * as v from 'valibot'
import type { WebSocket } from 'ws'
import type { Account } from './accounts'
import { runInTurn } from './callPace'
import { MINUTE } from './clock'
import { afterCommit, transaction } from './database'
import { Refusal, refuse } from './endpoint'
import { failureReply, logFailure } from './failures'
import { onReset } from './reset'
import { SESSION_ENDED } from './routing'
import { accountOfSession, hashToken, sessionEvents } from './sessions'
import { takeFault } from './testControls'

/** The SignalR JSON hub protocol: records of JSON text, each ended by this character. */
const SEPARATOR = '\u001E'
const recordTypes = { invocation: 1, completion: 3, ping: 6, close: 7 }
const PING_INTERVAL = 15_000
const POLICY_VIOLATION = 1008
/**
 * A peer that reads too slowly is cut off at this point, rather than have its messages pile up in
 * memory.
 */
const MAX_UNSENT_BYTES = 16 * 1024 * 1024

export const MAX_FRAME_BYTES = 256 * 1024

const shortText = v.pipe(v.string(), v.maxLength(100))
/**
 * Every field is optional because one schema serves the greeting, which has no type, as well as
 * calls, pings and closes. A record that doesn't fit ends its socket.
 */
const recordSchema = v.object({
  type: v.optional(v.number()),
  protocol: v.optional(shortText),
  target: v.optional(shortText, ''),
  invocationId: v.optional(shortText),
  arguments: v.optional(v.pipe(v.array(v.unknown()), v.maxLength(10)), []),
})
type HubRecord = v.InferOutput<typeof recordSchema>

export interface HubClient {
  /**
   * Read afresh before each invocation; between calls it may be out of date.
   */
  user: Account
  /** Calls a method of this client, once the running transaction is stored. */
  call: (method: string, ...args: unknown[]) => void
}

interface HubOptions {
  /** Each runs in one transaction. Arguments are outside input: `parse` them. A refusal reaches the caller. */
  methods: Record<string, (client: HubClient, ...args: unknown[]) => unknown>
  /**
   * Runs when the client is already among `clientsOf` its user. A failure here leaves it
   * connected.
   */
  onConnect?: (client: HubClient) => void
  /**
   * Runs once the client has been taken out of `clientsOf`, and only if it had been greeted.
   */
  onDisconnect?: (client: HubClient) => void
}

/** Connection ids with the session that asked for them; each opens one socket. */
const negotiated = new Map<string, string>()

/**
 * Without an id this is the text 'undefined', which matches none of the 32-character random ids.
 */
const connectionIdOf = ({ query }: FastifyRequest) => String((query as { id?: unknown }).id)

/** An id opens a socket only: it buys no further id. */
const negotiatedSession = (request: FastifyRequest) => (request.ws && negotiated.get(connectionIdOf(request))) || ''

/**
 * A token of the request's own decides alone: when it is wrong, the connection id isn't tried. A
 * `userCode` in the query must be that of the session's account.
 */
function sessionOf(request: FastifyRequest) {
  const { userCode, token, access_token } = request.query as Record<string, unknown>
  const ownToken = token ?? access_token ?? request.headers.authorization?.replace(/^Bearer /, '')
  const tokenHash = ownToken ? hashToken(String(ownToken)) : negotiatedSession(request)
  const user = accountOfSession(tokenHash)
  return user && (userCode === undefined || userCode === user.userCode) ? { user, tokenHash } : undefined
}

/**
 * Runs before the upgrade, so a refused client gets a plain 401 and no socket.
 */
async function requireSession(request: FastifyRequest, reply: FastifyReply) {
  if (!sessionOf(request)) return reply.status(401).send(SESSION_ENDED)
}

function negotiate(request: FastifyRequest) {
  const connectionId = randomBytes(24).toString('base64url')
  negotiated.set(connectionId, sessionOf(request)?.tokenHash ?? '')
  // An id that isn't used within a minute lapses; the timer doesn't keep the process alive.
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
    // JSON leaves out undefined, so a method without a result would otherwise send an answer with
    // neither result nor error.
    return { result: transaction(work) ?? null }
  } catch (error) {
    // A refusal is worded for the caller. Other errors are logged, and the caller gets a general
    // message.
    if (error instanceof Refusal) return { error: error.message }
    logFailure(name, error)
    return { error: failureReply(error).message }
  }
}

export type Hub = ReturnType<typeof createHub>

/** A hub under `path`: its methods as a table, and its clients by user. */
export function createHub(path: string, { methods, onConnect, onDisconnect }: HubOptions) {
  // Holds sockets from their opening, also those not yet greeted, so that an ended session reaches
  // them too.
  const connections = new Set<{ tokenHash: string; end: () => void }>()
  const clients = new Map<string, HubClient[]>()
  const clientsOf = (userCode: string) => clients.get(userCode) ?? []

  // Without a hash, as on a reset, it ends every connection. A Set may lose entries while it is
  // walked.
  function endConnections(tokenHash?: string) {
    for (const connection of connections) if (!tokenHash || connection.tokenHash === tokenHash) connection.end()
  }
  sessionEvents.on('ended', endConnections)
  onReset(endConnections)

  function connect(socket: WebSocket, user: Account, tokenHash: string) {
    const { userCode } = user
    const connection = { tokenHash, end }
    const client: HubClient = {
      user,
      call: (method, ...args) => send({ type: recordTypes.invocation, target: method, arguments: args }),
    }
    let isGreeted = false
    let hasAnsweredPing = true
    let waitingFrames = 0
    let reading = Promise.resolve()

    // The text is made at once, so later changes to the record don't show in it; only the sending
    // waits for the commit.
    function send(record: object) {
      const frame = JSON.stringify(record) + SEPARATOR
      afterCommit(() => (socket.bufferedAmount > MAX_UNSENT_BYTES ? socket.terminate() : socket.send(frame)))
    }

    /** The client is gone at once, however long its peer takes to close. */
    function end() {
      // Several paths lead here, and closing the socket fires its own 'close' event later. Only
      // the first call finds the connection and goes on.
      if (!connections.delete(connection)) return
      socket.close(POLICY_VIOLATION)
      clearInterval(pings)
      // A new list, so that one handed out earlier by `clientsOf` doesn't change under its reader.
      const others = clientsOf(userCode).filter((other) => other !== client)
      if (others.length) clients.set(userCode, others)
      else clients.delete(userCode)
      if (isGreeted) attempt(`${path} disconnect`, () => onDisconnect?.(client))
    }

    function greet({ protocol }: HubRecord) {
      isGreeted = protocol === 'json'
      send(isGreeted ? {} : { error: `不支持的协议：${protocol}` })
      // Deferred in the same way as the error record above, so that it is sent before the socket
      // closes.
      if (!isGreeted) return afterCommit(() => socket.close())
      clients.set(userCode, [...clientsOf(userCode), client])
      attempt(`${path} connect`, () => onConnect?.(client))
    }

    async function invoke({ target, arguments: args, invocationId }: HubRecord) {
      // Looked up for each call, since a session can expire while its socket stays open.
      const current = accountOfSession(tokenHash)
      if (!current) return end()
      client.user = current
      // Inherited names such as 'constructor' are no methods. The refusal is thrown inside
      // `attempt`, so it becomes an ordinary error answer.
      const method = Object.hasOwn(methods, target) ? methods[target]! : () => refuse(`没有方法 ${target}`)
      const outcome = attempt(`${path} ${target}`, () => method(client, ...args))
      // A caller that gave no id expects no answer, not even an error.
      if (invocationId === undefined) return
      // The method's transaction is over by now, so a dropped socket can leave a stored change
      // unanswered.
      const fault = await takeFault(path)
      if (fault?.drop) socket.terminate()
      else send({ type: recordTypes.completion, invocationId, ...outcome })
    }

    function read(text: string) {
      // Records still queued when the socket starts to close are passed over.
      if (socket.readyState !== socket.OPEN) return
      const record = v.parse(recordSchema, JSON.parse(text))
      // The first record counts as the greeting, whatever its type.
      if (!isGreeted) greet(record)
      else if (record.type === recordTypes.invocation) invoke(record).catch(() => socket.terminate())
      else if (record.type === recordTypes.close) socket.close()
    }

    /** A phone that lost its line says nothing, and would count as online. */
    function ping() {
      // A client that falls silent after the pong of second 15 is pinged at 30 and cut off at 45.
      // One that hasn't greeted is cut off at the first tick.
      if (!hasAnsweredPing || !isGreeted) return socket.terminate()
      if (!accountOfSession(tokenHash)) return end()
      hasAnsweredPing = false
      socket.ping()
      send({ type: recordTypes.ping })
    }

    // A frame may hold many records. Each waits for its own turn, so other users' calls can run in
    // between.
    async function readFrame(frame: string) {
      for (const text of frame.split(SEPARATOR).filter(Boolean)) {
        // The connection may have ended during the wait for the previous turn.
        if (!connections.has(connection)) return
        await runInTurn(userCode, () => read(text))
      }
    }

    /** Nothing more is read from a socket whose calls still wait for their turn. */
    function enqueue(frame: string) {
      // Frames already received can still arrive after the pause, so reading resumes only when the
      // count is back at 0. Chaining on `reading` keeps them in order, and a frame that can't be
      // read ends the connection without breaking the chain.
      waitingFrames += 1
      socket.pause()
      reading = reading
        .then(() => readFrame(frame))
        .catch(end)
        .then(() => {
          waitingFrames -= 1
          if (!waitingFrames) socket.resume()
        })
    }

    // An error thrown in a bare timer would reach the process; `attempt` logs it instead.
    const pings = setInterval(() => attempt(`${path} ping`, ping), PING_INTERVAL)
    connections.add(connection)
    socket.on('pong', () => (hasAnsweredPing = true))
    socket.on('close', end)
    socket.on('message', (data) => enqueue(String(data)))
  }

  function register(app: FastifyInstance) {
    app.post(`${path}/negotiate`, { onRequest: requireSession }, negotiate)
    app.get(path, { websocket: true, onRequest: requireSession }, (socket, request) => {
      // Has to come before the id is deleted, since the session may be found only through it. It
      // may also have ended since the check before the upgrade.
      const session = sessionOf(request)
      negotiated.delete(connectionIdOf(request))
      if (session) connect(socket, session.user, session.tokenHash)
      else socket.close(POLICY_VIOLATION)
    })
  }

  return { register, clientsOf }
}
