/*
 * Ties the app's background services to the session; importing this module is enough to set them
 * up. Push is initialised at once, the others wait for a session to be confirmed or to end.
 */
import { useWebSocketStore } from '@/store/modules/webSocket'
import { autoProcessIfNeeded } from '@/utils/handleIosPay'
import { initJPush, setUserAlias } from '@/utils/jpush'
import { followSession } from '@/utils/session'
import { endChat, startChat } from './chat/chatManager'
import { sendWaitingAnswers } from './answerOutbox'
import { startPolling, stopPolling } from './unreadMessage'

initJPush()

/** What lives with a session. The app loads this after its first screen. */
followSession({ confirmed: startPolling, ended: stopPolling })
followSession({ confirmed: startChat, ended: endChat })
// The store is looked up when a session ends, not while this module loads.
followSession({ ended: () => useWebSocketStore().close() })
followSession({ confirmed: setUserAlias, ended: () => setUserAlias() })
followSession({ confirmed: autoProcessIfNeeded })
followSession({ confirmed: sendWaitingAnswers })
