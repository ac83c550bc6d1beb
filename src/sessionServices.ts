import { discardChat, endChat, startChat } from '@/common/chat/chatManager'
import { autoProcessIfNeeded } from '@/common/member/handleIosPay'
import { initJPush, setUserAlias } from '@/common/notices/jpush'
import { startPolling, stopPolling } from '@/common/notices/unreadMessage'
import { sendQueuedUploads } from '@/common/questions/practiceUploadQueue'
import { recoverRecordings } from '@/common/recording/recovery'
import { dismissDialogs } from '@/shell/feedback'
import { onStorageEvent } from '@/shell/storage'
import { useBlockStore } from '@/store/modules/blocks'
import { useWebSocketStore } from '@/store/modules/webSocket'
import { followSession } from '@/utils/session'

initJPush()

followSession({ ended: dismissDialogs })

/** Services that start and stop with the session. This module is loaded after the first screen. */
followSession({ confirmed: startPolling, ended: stopPolling })
followSession({ confirmed: startChat, ended: endChat })
onStorageEvent('loginIput', (userCode) => userCode === null && discardChat())
followSession({ ended: () => useWebSocketStore().close() })
followSession({ confirmed: setUserAlias, ended: () => setUserAlias() })
followSession({ confirmed: autoProcessIfNeeded })
followSession({ confirmed: sendQueuedUploads })
followSession({ confirmed: recoverRecordings })
// Without a network no session is confirmed, but its recordings are there.
void recoverRecordings()
followSession({ confirmed: () => useBlockStore().sync() })
