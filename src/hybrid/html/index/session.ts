import { ref } from 'vue'
import { back, hasHost, hostSession } from '@/hybrid/bridge/page'
import { separateStorage } from '@/shell/storage'
import { beginSession, currentUser, followSession, sessionToken, suspendSession } from '@/utils/session'

/** Only a document that was opened by its own address can be left without a session: the host closes it. */
export const isSignedOut = ref(false)

/** Keeps the app's token in a storage of the document's own for as long as it lives. */
export async function borrowSession() {
  const stored = { token: sessionToken(), userCode: currentUser()?.userCode }
  separateStorage('webBuild:')
  const { token, userCode = '' } = hasHost() ? await hostSession() : stored
  isSignedOut.value = !token
  beginSession({ userCode }, token)
  let isClosing = false
  window.addEventListener('pagehide', () => {
    isClosing = true
    suspendSession()
  })
  // Only the app can sign in again.
  followSession({
    ended() {
      if (isClosing) return
      if (hasHost()) void back()
      else isSignedOut.value = true
    },
  })
}
