import { defineStore } from 'pinia'
import { computed, ref, shallowRef } from 'vue'
import { MessageType, openGameHub, type GameMessage } from '@/common/game/gameHub'
import type { HubConnection } from '@/common/hub/hubConnection'
import { CONNECTION_LOST } from '@/common/hub/signalR'
import { getMyLevelInfo } from '@/interface/game'
import { showModal, showToast } from '@/shell/feedback'
import { readJson } from '@/shell/network'
import { getStorage, setStorage } from '@/shell/storage'
import type { LevelInfo } from '@contract/game'

const RECONNECT_INTERVAL = 3000
const HEARTBEAT_INTERVAL = 5000

interface Opponent extends Partial<LevelInfo> {
  userCode?: string
  [field: string]: unknown
}

/** Both players' progress on one question. */
interface PkProgress {
  questionBankID: string | number
  [field: string]: unknown
}

/** Merges records by question, keeping their order; new questions are appended. */
export const mergeProgress = (known: PkProgress[], updates: PkProgress[]) =>
  updates.reduce((merged, record) => {
    const index = merged.findIndex(({ questionBankID }) => questionBankID === record.questionBankID)
    return index < 0 ? [...merged, record] : merged.map((one, at) => (at === index ? { ...one, ...record } : one))
  }, known)

/** The duel game's hub connection and match state. */
export const useWebSocketStore = defineStore('webSocket', () => {
  const hubConnect = shallowRef<HubConnection>()
  const hubConnectType = ref(0)
  const vsUserInfo = shallowRef<Opponent>({})
  const pkTopic = shallowRef<string[]>([])
  const publicProgress = shallowRef<PkProgress[]>([])
  const readyPK = ref(false)
  const robotModel = ref(false)
  const pkOption = shallowRef({ bigCategoryID: '1', sectionID: '3' })
  const myLevelInfo = shallowRef<Partial<LevelInfo>>({})
  const resultPK = shallowRef<Record<string, unknown>>({})
  let socketTimer: ReturnType<typeof setTimeout> | undefined

  const myCode = () => getStorage<string>('loginIput')

  const withDefaults = (message: GameMessage): GameMessage => ({
    isDebug: '1',
    bigcategoryID: pkOption.value.bigCategoryID,
    sectionID: pkOption.value.sectionID,
    myLevel: myLevelInfo.value.myLevel || '1',
    ...message,
  })

  /** Messages are dropped while disconnected; the game resyncs after reconnecting. */
  function call(message: GameMessage) {
    if (!hubConnect.value?.isOpen.value) return
    hubConnect.value
      .invoke(message.targetName ?? 'SendMessagePairingRequest', withDefaults(message))
      .catch((error) => console.error('发送游戏消息失败:', error))
  }

  function sendMessage(type: number, text: string, fields: object = {}) {
    const userCode = myCode()
    if (userCode) call({ userCode, type, userInfo: { type }, info: { text }, ...fields })
  }

  function restProgress() {
    publicProgress.value = []
    pkTopic.value = []
  }

  function exitPK() {
    if (!myCode()) return
    sendMessage(MessageType.EarlyFinish, '中途退出pk')
    restProgress()
    readyPK.value = false
  }

  function beginMatch({ vsUserInfo: opponentText = '', info }: GameMessage, isRobot: boolean) {
    robotModel.value = isRobot
    readyPK.value = isRobot
    const opponent = readJson(opponentText) as Opponent | string
    if (opponent && typeof opponent === 'object') {
      vsUserInfo.value = opponent
      setStorage('vsUserInfo', opponent)
    }
    if (typeof info !== 'string' || !info) return
    pkTopic.value = info.split(',')
    setStorage('pkTopic', pkTopic.value)
  }

  const messageHandlers: Partial<Record<number, (message: GameMessage) => unknown>> = {
    [MessageType.MatchSuccess]: (message) => beginMatch(message, false),
    [MessageType.BackRobot]: (message) => beginMatch(message, true),
    [MessageType.synchronizeTime]: () => (readyPK.value = true),
    [MessageType.isQueue]: async () => {
      const asked = { title: '提示', content: '是否结束上一把对局', showCancel: false }
      if (await showModal(asked)) exitPK()
    },
  }

  /** Screens watch `hubConnectType`; their watchers run after the rest of the state is updated. */
  function receive(message: GameMessage) {
    if (message.type !== MessageType.HeartBeat) hubConnectType.value = message.type
    messageHandlers[message.type]?.(message)
  }

  function close() {
    clearTimeout(socketTimer)
    hubConnect.value?.close()
    hubConnect.value = undefined
  }

  /** On a reconnect a match may be running, so the opponent's progress is requested. */
  function connect(isReconnect = false) {
    const userCode = myCode()
    if (hubConnect.value || !userCode) return
    clearTimeout(socketTimer)
    const beat = { userCode, type: MessageType.HeartBeat, HeartBeat: '1', targetName: 'HeartBeat' }
    const hub = openGameHub(userCode, {
      delays: [RECONNECT_INTERVAL],
      heartbeat: { every: HEARTBEAT_INTERVAL, call: ['HeartBeat', withDefaults(beat)] },
      onOpen() {
        if (isReconnect) sendMessage(MessageType.opponentStatus, '获取对方进度', { isDebug: '0' })
        isReconnect = true
      },
      onLost(code, wasOpen) {
        if (code !== CONNECTION_LOST) close()
        else if (wasOpen) showToast('链接断开,网络异常!')
      },
    })
    hub.on('ReceiveMessage', receive)
    hub.on('system', (content: string) => void showModal({ title: '系统消息', content }))
    hubConnect.value = hub
  }

  return {
    hubConnect,
    is_open_socket: computed(() => hubConnect.value?.isOpen.value ?? false),
    hubConnectType,
    vsUserInfo,
    pkTopic,
    publicProgress,
    readyPK,
    robotModel,
    pkOption,
    myLevelInfo,
    resultPK,

    connect,
    close,
    /** Schedules a connect unless a connection exists or is being opened. */
    reconnect(delay = 0) {
      clearTimeout(socketTimer)
      if (!hubConnect.value) socketTimer = setTimeout(connect, delay || RECONNECT_INTERVAL, true)
    },
    call,
    exitPK,
    restProgress,
    updateProgress(record: PkProgress) {
      publicProgress.value = mergeProgress(publicProgress.value, [record])
    },
    asyncProgress(records: PkProgress[]) {
      publicProgress.value = publicProgress.value.length ? mergeProgress(publicProgress.value, records) : records
    },
    async getMyLevelInfo() {
      const reply = await getMyLevelInfo(pkOption.value.bigCategoryID || '1', pkOption.value.sectionID || '3')
      if (reply?.code === 200) myLevelInfo.value = reply.data
    },
  }
})
