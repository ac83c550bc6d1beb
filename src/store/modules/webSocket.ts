// The duel: its connection to the game hub, and what its screens hand to each other.
import { computed, shallowRef } from 'vue'
import type { DuelResult } from '@/common/game/duel'
import { openGameHub } from '@/common/game/gameHub'
import { catchUpMessage, exitMessage, isMatch } from '@/common/game/messages'
import type { HubConnection } from '@/common/hub/hubConnection'
import { CONNECTION_LOST, HubInvocationError } from '@/common/hub/signalR'
import { getMyLevelInfo } from '@/interface/game'
import { showModal, showToast } from '@/shell/feedback'
import { readJson } from '@/shell/network'
import { getStorage, setStorage } from '@/shell/storage'
import { defineStore } from '@/store/pinia'
import type { LevelInfo, Player, RobotOption } from '@contract/game'
import { MessageType, type GameMessage } from '@contract/game/messages'

const RECONNECT_INTERVAL = 3000
const HEARTBEAT_INTERVAL = 5000

type Opponent = Player & Partial<RobotOption>

const isDeparture = ({ type }: GameMessage) => type === MessageType.CancelMatch || type === MessageType.EarlyFinish

type Listener = (message: GameMessage) => void

export const useWebSocketStore = defineStore('webSocket', () => {
  const hubConnect = shallowRef<HubConnection>()
  const is_open_socket = computed(() => hubConnect.value?.isOpen.value ?? false)
  /** The latest attempt failed or broke; false during the first one. */
  const isHubLost = shallowRef(false)
  const vsUserInfo = shallowRef<Opponent>()
  /** The question ids of the open match; empty without one. */
  const pkTopic = shallowRef<string[]>([])
  const robotModel = shallowRef(false)
  const pkOption = shallowRef({ bigCategoryID: '1', sectionID: '3' })
  const plate = computed(() => ({ bigcategoryID: pkOption.value.bigCategoryID, sectionID: pkOption.value.sectionID }))
  const myLevelInfo = shallowRef<LevelInfo>()
  const resultPK = shallowRef<DuelResult>()

  const listeners = new Set<Listener>()
  /** What arrived since the match was made; the duel page opens two seconds later. */
  let matchMessages: GameMessage[] = []
  /** That the player cancelled or left, until the hub has answered. */
  const departures = new Set<GameMessage>()

  const myCode = () => getStorage<string>('loginIput')

  const withDefaults = (message: GameMessage): GameMessage => ({
    userCode: myCode(),
    isDebug: '1',
    ...plate.value,
    myLevel: myLevelInfo.value?.myLevel || '1',
    ...message,
  })

  /** While disconnected messages are dropped, and the duel catches up afterwards; only leaving is told again. */
  async function call(message: GameMessage) {
    if (isDeparture(message)) departures.add(message)
    if (!is_open_socket.value) return
    try {
      await hubConnect.value!.invoke('SendMessagePairingRequest', withDefaults(message))
      departures.delete(message)
    } catch (error) {
      console.warn('发送游戏消息失败:', error)
      if (error instanceof HubInvocationError) departures.delete(message)
    }
  }

  function restProgress() {
    pkTopic.value = []
    matchMessages = []
  }

  function exitPK() {
    void call(exitMessage())
    restProgress()
  }

  /** False for a match message without a readable opponent or without questions. */
  function beginMatch({ type, vsUserInfo: opponentText = '', info }: GameMessage) {
    const opponent = Object(readJson(opponentText)) as Opponent
    if (!opponent.userCode || typeof info !== 'string' || !info) return false
    vsUserInfo.value = opponent
    pkTopic.value = info.split(',')
    robotModel.value = type === MessageType.BackRobot
    resultPK.value = undefined
    matchMessages = []
    setStorage('vsUserInfo', opponent)
    setStorage('pkTopic', pkTopic.value)
    return true
  }

  /** After a reload. The hub still knows a match between people; one against a robot is gone with its referee. */
  function restoreMatch() {
    const opponent = getStorage<Opponent>('vsUserInfo')
    if (vsUserInfo.value || !opponent || opponent.robotNub !== undefined) return
    vsUserInfo.value = opponent
    pkTopic.value = getStorage<string[]>('pkTopic') ?? []
  }

  function receive(message: GameMessage) {
    // The hub had made this match before it heard that the player no longer wants one.
    if (departures.size && isMatch(message)) return
    if (pkTopic.value.length) matchMessages.push(message)
    for (const listener of [...listeners]) listener(message)
  }

  function disconnect() {
    hubConnect.value?.close()
    hubConnect.value = undefined
    isHubLost.value = false
  }

  function connect() {
    const userCode = myCode()
    if (hubConnect.value || !userCode) return
    let hasBeenOpen = false
    const beat = { type: MessageType.HeartBeat, HeartBeat: '1', targetName: 'HeartBeat' }
    const hub = openGameHub(userCode, {
      delays: [RECONNECT_INTERVAL],
      heartbeat: { every: HEARTBEAT_INTERVAL, call: ['HeartBeat', withDefaults(beat)] },
      onOpen() {
        isHubLost.value = false
        if (departures.size) for (const message of [...departures]) void call(message)
        else if (hasBeenOpen || pkTopic.value.length) void call(catchUpMessage(pkTopic.value))
        hasBeenOpen = true
      },
      onLost(code, wasOpen) {
        isHubLost.value = true
        if (!listeners.size) disconnect()
        else if (wasOpen && code === CONNECTION_LOST) showToast('链接断开,网络异常!')
      },
    })
    hub.on('ReceiveMessage', receive)
    hub.on('system', (content: string) => void showModal({ title: '系统消息', content }))
    hubConnect.value = hub
  }

  return {
    is_open_socket,
    isHubLost,
    vsUserInfo,
    pkTopic,
    robotModel,
    pkOption,
    plate,
    myLevelInfo,
    resultPK,

    /** Connects, and reconnects for as long as anybody is subscribed. Yields how to unsubscribe. */
    subscribe(listener: Listener) {
      listeners.add(listener)
      connect()
      return () => void listeners.delete(listener)
    },
    messagesOfMatch: () => [...matchMessages],
    call,
    beginMatch,
    restoreMatch,
    exitPK,
    restProgress,
    /** At the end of a session: nothing of this player stays. */
    close() {
      disconnect()
      restProgress()
      departures.clear()
      vsUserInfo.value = myLevelInfo.value = resultPK.value = undefined
    },
    async getMyLevelInfo() {
      const level = await getMyLevelInfo(plate.value)
      if (level) myLevelInfo.value = level
      return level
    },
  }
})
