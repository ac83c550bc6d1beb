/*
 * Plays one duel by passing whatever happens to the pure function stepDuel through dispatch, which
 * stores the new state and then runs the effects it returned. Hub messages, robot messages, taps,
 * timers and upload results all enter by that one path, so effects may dispatch again. With a
 * robot, a local referee takes the hub's place for sending and receiving. The clock, the frozen
 * final time and the opponent are shared by upload and dispatch, and leaving the scope ends the
 * match.
 */
import { computed, onScopeDispose, shallowRef, watch } from 'vue'
import {
  isAsking,
  isDecided,
  newDuel,
  resultFor,
  stepDuel,
  type DuelEffect,
  type DuelEvent,
  type DuelSetup,
} from '@/common/game/duel'
import { uploadRobotMatch, uploadWonMatch } from '@/common/game/duelUpload'
import { saveLastDuel } from '@/common/game/lastDuel'
import { loserMessage } from '@/common/game/messages'
import { createRobotReferee } from '@/common/game/robotReferee'
import { rightLetters } from '@/common/questions/answerGrading'
import { useGameHub } from '@/mixins/game/useGameHub'
import { useTimers } from '@/mixins/timers'
import { showToast } from '@/shell/feedback'
import { hasSession, sessionNumber } from '@/utils/session'
import { wait } from '@/utils/wait'
import { minutesAndSeconds } from '@contract/durations'
import type { GameMessage } from '@contract/game/messages'
import { useDuelQuestions } from './useDuelQuestions'

const LATE_UPLOAD_INTERVAL = 5000

/**
 * Object() lets a thrown null or undefined pass: its code becomes NaN, which is no refusal.
 */
const isRefusal = (error: unknown) => [201, 202].includes(Number(Object(error).code))

/** Runs the duel's state machine: feeds it the referee's messages and the clock, and carries out its effects. */
export function useDuel(setup: DuelSetup) {
  const duel = shallowRef(newDuel(setup))
  const { after } = useTimers()
  const questions = useDuelQuestions(setup.questionIds, (index) => index === duel.value.index)
  // Undefined while waiting and also while the current question is still loading.
  const shown = computed(() => (duel.value.phase === 'waiting' ? undefined : questions[duel.value.index]))

  const receive = (message: GameMessage) => dispatch({ type: 'message', message })
  const game = useGameHub({
    onMessage: setup.isRobot ? undefined : receive,
    onOpen: () => dispatch({ type: 'reconnected' }),
  })
  const opponent = game.vsUserInfo!
  const robot = setup.isRobot
    ? createRobotReferee(setup, { robot: opponent, emit: receive, after, random: Math.random })
    : undefined

  let startedAt = Date.now()
  let finalTime: string | undefined
  // The first call fixes the time for good, so the upload, its retries and the saved duel agree.
  const gameTime = () => (finalTime ??= minutesAndSeconds((Date.now() - startedAt) / 1000))

  async function uploadResult() {
    if (robot) return uploadRobotMatch(duel.value, gameTime(), opponent.robotNub)
    const counted = await uploadWonMatch(duel.value, gameTime())
    if (counted) game.call(loserMessage(setup.me, counted))
    return counted && resultFor(setup.me, counted)
  }

  async function upload(): Promise<void> {
    const session = sessionNumber()
    try {
      const result = await uploadResult()
      if (result) dispatch({ type: 'uploaded', result })
    } catch (error) {
      // Whoever has left can't press the button for it.
      if (duel.value.phase === 'ended' && !isRefusal(error)) {
        await wait(LATE_UPLOAD_INTERVAL)
        // A changed session number drops the retry, so a result isn't uploaded under another
        // session.
        return session === sessionNumber() ? upload() : undefined
      }
      showToast('结算失败!')
      dispatch({ type: 'uploadFailed' })
    }
  }

  function run(effect: DuelEffect) {
    // The robot's referee takes the messages if there is one, so they don't go to the hub.
    if (effect.type === 'send') (robot?.receive ?? game.call)(effect.message)
    else if (effect.type === 'schedule') after(effect.delay, () => dispatch(effect.event))
    else if (effect.type === 'upload') void upload()
    else
      saveLastDuel(
        duel.value,
        questions.map((one) => one?.question),
        gameTime(),
      )
  }

  function dispatch(event: DuelEvent) {
    const before = duel.value
    // The new state is stored before the effects run, since they read duel.value and may dispatch
    // at once.
    const [next, ...effects] = stepDuel(before, event)
    duel.value = next
    // Each event that arrives in the waiting phase restarts the clock, so it counts from the one
    // that ends the waiting.
    if (before.phase === 'waiting') startedAt = Date.now()
    if (isDecided(next)) gameTime()
    // A late reply must not stand for the next match.
    if (next.result !== before.result && game.vsUserInfo === opponent) game.resultPK = next.result
    effects.forEach(run)
  }

  // Needs a loaded question on the screen, as shown is read without a check.
  function choose(letter: string) {
    const { index, question } = shown.value!
    // Gives 0 to 0.1 in steps of 0.001: a random 0.537 becomes 54 / 1000 = 0.054.
    const fraction = Math.round(Math.random() * 100) / 1000
    dispatch({ type: 'chose', index, letter, isRight: rightLetters(question).includes(letter), fraction })
  }

  const leave = () => dispatch({ type: 'left' })

  // The robot hears of a question when it is loaded and being asked, not when the index moves on.
  watch(shown, (now) => now && isAsking(duel.value) && robot?.questionShown(now.index, now.question.difficulty))
  onScopeDispose(() => {
    if (hasSession()) leave()
    game.restProgress()
  })

  dispatch({ type: 'entered' })
  // Messages the hub already holds for this match are replayed after 'entered', in the same way as
  // live ones.
  if (!robot) game.messagesOfMatch().forEach(receive)

  return { duel, shown, choose, leave, retryUpload: () => dispatch({ type: 'uploadRetried' }) }
}
