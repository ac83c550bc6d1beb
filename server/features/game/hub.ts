/*
 * Connects the players' phones to the game. A message is checked for its outer shape and goes to
 * the handler for its type; one without a handler is dropped. Some handlers look for an opponent,
 * others act on the match that the sender is in, which they reach through updateMatch. The queue
 * of waiting players is kept here, while the course of a match is left to Match. Who is speaking
 * is taken from the connection, not from the message.
 */
import * as v from 'valibot'
import { decimal, integer, list, optionalText, text } from '@contract/fields'
import { MessageType, type GameMessage } from '@contract/game/messages'
import { QUESTION_SECONDS, timeField } from '@contract/game/referee'
import { parse } from '../../kernel/endpoint'
import { createHub, type Hub, type HubClient } from '../../kernel/hub'
import { onReset } from '../../kernel/reset'
import type { Match } from './match'
import { matchOf, startMatch, updateMatch } from './matches'
import { drawQuestions, plateOf } from './plates'
import { closeRobotMatch, leaveRobotMatch, startRobotMatch } from './robots'

/**
 * Loose, so that fields not named here survive and can be relayed to the opponent.
 */
const messageSchema = v.looseObject({ type: v.number(), bigcategoryID: optionalText(8), sectionID: optionalText(8) })
type Received = v.InferOutput<typeof messageSchema>

const answerSchema = v.object({
  questionIndex: integer(0, 100),
  info: v.optional(v.object({ publicProgress: v.optional(list(v.looseObject({}), 100), []) }), {}),
})

/** The fields of a progress record that a player may set; who was right and who won is for the referee. */
const statisticsSchema = v.partial(
  v.object(
    v.entriesFromList(
      [
        'bigcategoryID',
        'sectionID',
        'correctTimeLong',
        'doQuestionTimeLong',
        'correctDouble',
        'loseUserCode',
        'loseCorrectTimeLong',
        'loseDoQuestionTimeLong',
        'loseCorrectDouble',
      ],
      text(),
    ),
  ),
)

/**
 * A time that is missing or out of range counts as QUESTION_SECONDS instead of making the whole
 * answer fail.
 */
const secondsSchema = v.fallback(decimal(0, QUESTION_SECONDS + 1), QUESTION_SECONDS)

/** The player who waits, by plate; a second one is matched at once. */
const waiting = new Map<string, HubClient>()
onReset(() => waiting.clear())

const send = (client: HubClient, message: GameMessage) => client.call('ReceiveMessage', message)

/**
 * Reaches each open connection of the player. Without one the message is gone, which is why a
 * match has to repeat things on resume.
 */
const tell = (userCode: string, message: GameMessage) =>
  hub.clientsOf(userCode).forEach((client) => send(client, message))

const withoutSecrets = ({ token: _token, ConnectionId: _id, ...message }: Received) => message

/**
 * A Map may lose entries while it is being looped over; the loop still reaches the rest.
 */
function leaveQueue(isLeaving: (client: HubClient) => boolean) {
  for (const [plate, client] of waiting) if (isLeaving(client)) waiting.delete(plate)
}

/**
 * Compares users, not connections, so a request from a second connection gives up the place of the
 * first.
 */
const stopWaiting = ({ user }: HubClient) => leaveQueue((client) => client.user.userCode === user.userCode)

type Handler = (client: HubClient, message: Received) => unknown

const beforeMatch =
  (handle: (client: HubClient, plate: string, questionIds: number[]) => void): Handler =>
  (client, message) => {
    // The comparison with false matters: without a match the optional call gives undefined, and
    // the player may go on.
    if (matchOf(client.user.userCode)?.isOver() === false) return send(client, { type: MessageType.isQueue })
    stopWaiting(client)
    const plate = plateOf(message)
    const questionIds = drawQuestions(plate)
    if (questionIds.length) handle(client, plate, questionIds)
    else client.call('system', '暂未开通,敬请期待!')
  }

const inMatch =
  (handle: (match: Match, player: string, message: Received) => unknown): Handler =>
  ({ user: { userCode } }, message) =>
    updateMatch(userCode, (match) => {
      // Comes first, so that the handler already finds the sender present, also after a new
      // connection.
      match.markPresent(userCode)
      handle(match, userCode, withoutSecrets(message))
    })

function requestMatch(client: HubClient, plate: string, questionIds: number[]) {
  // Closed rather than left, so that the result of a robot match played long enough can still be
  // uploaded.
  closeRobotMatch(client.user.userCode)
  const other = waiting.get(plate)
  // This can't be the same player, because beforeMatch has just taken them out of the queue.
  if (!other) return void waiting.set(plate, client)
  waiting.delete(plate)
  const match = startMatch(plate, [other.user.userCode, client.user.userCode], questionIds, tell)
  for (const one of [other, client]) send(one, match.announcementFor(one.user.userCode))
}

/**
 * An answer is right just when the sender's own code holds exactly true in a QuestionAnswered
 * message; a "TimeOut" or a countdownEnd counts as wrong. The time and statistics come from the
 * last progress record, or from an empty one if there is none.
 */
function readAnswer(player: string, message: Received) {
  const { questionIndex, info } = parse(answerSchema, message)
  const record = info.publicProgress.at(-1) ?? {}
  return {
    player,
    questionIndex,
    isRight: message.type === MessageType.QuestionAnswered && message[player] === true,
    seconds: parse(secondsSchema, record[timeField(player)]),
    details: parse(statisticsSchema, record),
  }
}

const handlers: Partial<Record<number, Handler>> = {
  [MessageType.RequestMatch]: beforeMatch(requestMatch),
  // The cancel may cross the pairing, so it is applied to the queue and to a match that has just
  // begun.
  [MessageType.CancelMatch](client) {
    const { userCode } = client.user
    stopWaiting(client)
    updateMatch(userCode, (match) => match.cancel(userCode))
  },
  [MessageType.RequestRobot]: beforeMatch((client, plate, questionIds) =>
    send(client, startRobotMatch(client.user.userCode, plate, questionIds)),
  ),
  [MessageType.synchronizeTime]: inMatch((match, player, message) => match.ready(player, message)),
  [MessageType.QuestionAnswered]: inMatch((match, player, message) =>
    match.answer(readAnswer(player, message), message),
  ),
  [MessageType.countdownEnd]: inMatch((match, player, message) => match.answer(readAnswer(player, message))),
  [MessageType.loseInfo]: inMatch((match, player) => match.isWinner(player) && match.tellLoser()),
  // Not wrapped in inMatch, since a player without a match needs an answer too. Object() turns
  // missing info into an empty object, so questionIds is then undefined and nothing throws.
  [MessageType.opponentStatus](client, { info }) {
    const { userCode } = client.user
    if (!matchOf(userCode)) return send(client, { type: MessageType.isFinish })
    updateMatch(userCode, (match) => match.resume(userCode, Object(info).questionIds))
  },
  // The message doesn't say which kind of match is meant, so both are left.
  [MessageType.EarlyFinish]({ user: { userCode } }) {
    leaveRobotMatch(userCode)
    updateMatch(userCode, (match) => match.leave(userCode))
  },
}

const hub: Hub = createHub('/signalrHubInfo', {
  methods: {
    SendMessagePairingRequest(client, argument) {
      const message = parse(messageSchema, argument)
      handlers[message.type]?.(client, message)
    },
    HeartBeat: () => undefined,
  },
  onDisconnect(client) {
    const { userCode } = client.user
    // Compares connections here: when an old one closes, a place taken through a newer one stays.
    leaveQueue((one) => one === client)
    // A player with another connection still open doesn't count as absent.
    if (!hub.clientsOf(userCode).length) updateMatch(userCode, (match) => match.markAbsent(userCode))
  },
})

export default hub
