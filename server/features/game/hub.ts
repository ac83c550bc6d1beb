import * as v from 'valibot'
import { optionalText } from '@contract/fields'
import { parse } from '../../kernel/endpoint'
import { createHub, type Hub, type HubClient } from '../../kernel/hub'
import { onReset } from '../../kernel/reset'
import { questionsOf } from '../questions/bank'
import { playerOf } from './players'

const messageSchema = v.looseObject({ type: v.number(), bigcategoryID: optionalText(), sectionID: optionalText() })
type GameMessage = v.InferOutput<typeof messageSchema>

const types = { unfinishedMatch: -2, requestMatch: 1, cancelMatch: 2, matchFound: 3, leaveMatch: 8 }
const QUESTIONS_IN_MATCH = 10

const state = { waiting: undefined as string | undefined, opponents: new Map<string, string>() }
onReset(() => {
  state.waiting = undefined
  state.opponents.clear()
})

const tell = (userCode: string, message: object) =>
  hub.clientsOf(userCode).forEach((client) => client.call('ReceiveMessage', message))

function drawQuestions({ bigcategoryID, sectionID }: GameMessage) {
  const questions = questionsOf('general', { bigCategoryID: bigcategoryID || '1', sectionID: sectionID || '3' }).map(
    ({ id }) => id,
  )
  const first = Math.floor(Math.random() * (questions.length - QUESTIONS_IN_MATCH))
  return questions.slice(Math.max(0, first), Math.max(0, first) + QUESTIONS_IN_MATCH).join(',')
}

function requestMatch(player: string, message: GameMessage) {
  const { waiting, opponents } = state
  if (opponents.has(player)) return tell(player, { type: types.unfinishedMatch })
  const isSomebodyHere = waiting && waiting !== player && hub.clientsOf(waiting).length
  state.waiting = isSomebodyHere ? undefined : player
  if (!isSomebodyHere) return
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
function handle({ user: { userCode } }: HubClient, argument: unknown) {
  const message = parse(messageSchema, argument)
  const { waiting, opponents } = state
  if (message.type === types.requestMatch) return requestMatch(userCode, message)
  if (message.type === types.cancelMatch && waiting === userCode) state.waiting = undefined
  const opponent = opponents.get(userCode)
  if (!opponent) return
  tell(opponent, { ...message, userCode })
  if (message.type === types.leaveMatch) [userCode, opponent].forEach((one) => opponents.delete(one))
}

const hub: Hub = createHub('/signalrHubInfo', {
  methods: { SendMessagePairingRequest: handle, HeartBeat: () => undefined },
})

export default hub
