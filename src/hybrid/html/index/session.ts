import { back, hasHost, hostSession } from '@/hybrid/bridge/page'
import { beginSession, followSession, suspendSession } from '@/utils/session'

/** Keeps the host's token in the build's own storage for as long as the document lives. */
export async function borrowHostSession() {
  if (!hasHost()) return
  const { token, userCode = '' } = await hostSession()
  beginSession({ userCode }, token)
  let isClosing = false
  window.addEventListener('pagehide', () => {
    isClosing = true
    suspendSession()
  })
  // Only the app can sign in again.
  followSession({ ended: () => void (isClosing || back()) })
}
