/*
 * Matches players through one waiting place and a map of opponents that all connections share. A
 * request either takes the place or empties it and enters the pair in both directions, so that the
 * later messages of each find the other. The pair lasts until one of them sends the leave message;
 * a request before that gets the unfinished type.
 */
import { playerOf } from '../game/players'
import { createHub, type Caller } from '../kernel/hub'
import { resettable } from '../kernel/state'
import { questionsOf } from '../questions/bank'

interface GameMessage {
  type: number
  bigcategoryID?: string
  sectionID?: string
}

const types = { unfinishedMatch: -2, requestMatch: 1, cancelMatch: 2, matchFound: 3, leaveMatch: 8 }
const QUESTIONS_IN_MATCH = 10

const state = resettable(() => ({ waiting: undefined as string | undefined, opponents: new Map<string, string>() }))

const tell = (userCode: string, message: object) =>
  clientsOf(userCode).forEach((client) => client.call('ReceiveMessage', message))

function drawQuestions({ bigcategoryID = '1', sectionID = '3' }: GameMessage) {
  const questions = questionsOf('general', { bigCategoryID: bigcategoryID, sectionID }).map(({ id }) => id)
  // Takes neighbours from a random start: with 50 questions the start is 0 to 39. With 6 the
  // difference is negative, the start becomes 0 and all 6 are returned.
  const first = Math.floor(Math.random() * (questions.length - QUESTIONS_IN_MATCH))
  return questions.slice(Math.max(0, first), Math.max(0, first) + QUESTIONS_IN_MATCH).join(',')
}

function requestMatch(player: string, message: GameMessage) {
  const { waiting, opponents } = state.current
  if (opponents.has(player)) return tell(player, { type: types.unfinishedMatch })
  // A waiting player whose connections are gone doesn't count; the new one takes over the place.
  const isSomebodyHere = waiting && waiting !== player && clientsOf(waiting).length
  state.current.waiting = isSomebodyHere ? undefined : player
  if (!isSomebodyHere) return
  // Drawn once, before the loop, so that both get the same questions.
  const info = drawQuestions(message)
  for (const [one, other] of [
    [player, waiting],
    [waiting, player],
  ] as const) {
    opponents.set(one, other)
    tell(one, { type: types.matchFound, userCode: other, vsUserInfo: JSON.stringify(playerOf(other)), info })
  }
}

/** Pairs the players who look for an opponent; what they tell each other afterwards is passed on. */
function handle({ user: { userCode } }: Caller, argument: unknown) {
  const message = argument as GameMessage
  const { waiting, opponents } = state.current
  if (message.type === types.requestMatch) return requestMatch(userCode, message)
  if (message.type === types.cancelMatch && waiting === userCode) state.current.waiting = undefined
  const opponent = opponents.get(userCode)
  if (!opponent) return
  // The code comes last, so the message can't name another sender.
  tell(opponent, { ...message, userCode })
  // Both directions go together, or the one left behind would get the unfinished type at the next
  // request.
  if (message.type === types.leaveMatch) [userCode, opponent].forEach((one) => opponents.delete(one))
}

const { register, clientsOf } = createHub('/signalrHubInfo', {
  SendMessagePairingRequest: handle,
  HeartBeat: () => undefined,
})

export default register
