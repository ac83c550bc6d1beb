import { createHubConnection, type HubConnectionOptions } from '@/common/hub/hubConnection'
import { request } from '@/shell/network'
import { setStorage } from '@/shell/storage'
import { $baseURL, getRequestHeaders } from '@/utils/request'

const HUB_PATH = '/signalrHubInfo'

/** Asks for the connection id that opens the hub, with the session's token, since the socket can't carry it. */
async function negotiate(userCode: string) {
  const { statusCode, data } = await request({
    url: `${$baseURL}${HUB_PATH}/negotiate`,
    method: 'POST',
    header: getRequestHeaders(HUB_PATH),
  })
  if (statusCode !== 200) throw new Error(`游戏服务器拒绝连接：${statusCode}`)
  return { connectionId: (data as { connectionId: string }).connectionId, userCode }
}

type Options = Pick<HubConnectionOptions, 'delays' | 'heartbeat' | 'onOpen' | 'onLost'>

/** The hub of the duel game. The lobby reads the stored connection id for its requests. */
export function openGameHub(userCode: string, options: Options) {
  let connection: Awaited<ReturnType<typeof negotiate>>
  return createHubConnection({
    ...options,
    type: 'game',
    userCode,
    extraFields: { userCode },
    async address() {
      connection = await negotiate(userCode)
      return `${$baseURL}${HUB_PATH}?${new URLSearchParams({ id: connection.connectionId, userCode })}`
    },
    onOpen() {
      setStorage('connectionId', connection)
      options.onOpen()
    },
  })
}
