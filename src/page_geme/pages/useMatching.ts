import { onScopeDispose, ref } from 'vue'
import { cancelMessage, catchUpMessage, isMatch } from '@/common/game/messages'
import { getRobot } from '@/interface/game'
import { useGameHub } from '@/mixins/game/useGameHub'
import { useTimers } from '@/mixins/timers'
import { showModal, showToast } from '@/shell/feedback'
import { onPageHide, onPageShow } from '@/shell/page'
import { relaunch } from '@/shell/pageStack'
import { getStorage } from '@/shell/storage'
import { sessionToken } from '@/utils/session'
import type { RobotOption } from '@contract/game'
import { MessageType, type GameMessage } from '@contract/game/messages'

const MATCH_OVERLAY_TIME = 2000

/** From 20 to 30. */
const secondsUntilRobot = () => 20 + Math.floor(11 * Math.random())

/** Looks for an opponent, takes a robot when nobody comes, and opens the duel. */
export function useMatching() {
  const state = ref<'idle' | 'waiting' | 'matched'>('idle')
  const waitTime = ref(0)
  const { after, every } = useTimers()
  // The hub forgets a waiting player whose connection breaks.
  const game = useGameHub({ onMessage, onOpen: () => state.value === 'waiting' && request(MessageType.RequestMatch) })
  let robotOption: RobotOption | undefined
  let stopCounting = () => {}
  let stopEntering = () => {}
  let isEnteringDuel = false

  function request(type: number, fields?: object) {
    const ConnectionId = getStorage<{ connectionId: string }>('connectionId')?.connectionId
    game.call({ token: sessionToken(), userInfo: game.myLevelInfo ?? {}, ConnectionId, ...fields, type })
  }

  /** While the hub is still connecting, the request goes out as soon as it is open. */
  function start() {
    if (state.value !== 'idle') return
    if (game.isHubLost) return showToast('服务器未链接')
    waitTime.value = 0
    search()
  }

  function search() {
    state.value = 'waiting'
    request(MessageType.RequestMatch)
    const robotTime = secondsUntilRobot()
    stopCounting = every(1000, () => {
      waitTime.value += 1
      if (waitTime.value >= robotTime) request(MessageType.RequestRobot, robotOption)
    })
  }

  function cancel() {
    if (state.value !== 'waiting') return
    state.value = 'idle'
    stopCounting()
    game.call(cancelMessage())
  }

  async function offerToEndMatch() {
    cancel()
    if (await showModal({ title: '提示', content: '是否结束上一把对局', showCancel: false })) game.exitPK()
  }

  function enterDuel() {
    isEnteringDuel = true
    void relaunch('page_geme/pages/answer/answer')
  }

  /** The opponent had cancelled before the match arrived there. */
  function searchAgain() {
    stopEntering()
    game.restProgress()
    search()
  }

  function onMessage(message: GameMessage) {
    if (state.value === 'matched') {
      const isOff = message.type === MessageType.EarlyFinish || message.type === MessageType.isFinish
      if (isOff && !game.robotModel && !isEnteringDuel) searchAgain()
      return
    }
    if (message.type === MessageType.isQueue && state.value === 'waiting') return void offerToEndMatch()
    if (!isMatch(message) || !game.beginMatch(message)) return
    state.value = 'matched'
    stopCounting()
    // Tells the hub that the player sees the match: who leaves from now on may lose it.
    if (!game.robotModel) game.call(catchUpMessage(game.pkTopic))
    stopEntering = after(MATCH_OVERLAY_TIME, enterDuel)
  }

  onPageShow(() => {
    // Matching works without either: the hub knows the level and picks the robot.
    game.getMyLevelInfo().catch(() => undefined)
    getRobot(game.plate).then(
      (option) => (robotOption = option),
      () => undefined,
    )
  })
  onPageHide(cancel)
  onScopeDispose(() => (state.value === 'matched' && !isEnteringDuel ? game.exitPK() : cancel()))

  return { state, waitTime, start, cancel }
}
