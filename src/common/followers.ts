import { followSession } from '@/utils/session'
import { startPolling, stopPolling } from './unreadMessage'

/** What lives with a session. The app loads this after its first screen. */
followSession({ confirmed: startPolling, ended: stopPolling })
