import type { LockableOrientation } from './orientation'

const ignore = () => undefined

/**
 * Keeps the screen awake and, on a handheld device, full and in landscape, as far as the browser allows.
 * Returns how to undo it.
 */
export function holdRecordingScreen() {
  const orientation = screen.orientation as LockableOrientation | undefined
  const wakeLock = navigator.wakeLock?.request('screen').catch(ignore)
  const held = new AbortController()

  function leaveFullScreen() {
    if (document.fullscreenElement) document.exitFullscreen().catch(ignore)
  }

  async function enterFullScreen() {
    if (document.fullscreenElement) return
    await document.documentElement.requestFullscreen({ navigationUI: 'hide' })
    if (held.signal.aborted) leaveFullScreen()
    else await orientation?.lock?.('landscape-primary')
  }

  // The lock ends with the full screen, which a browser may grant only during a tap.
  if (/Android|iPhone|iPad|Mobile/.test(navigator.userAgent)) {
    const enter = () => void enterFullScreen().catch(ignore)
    enter()
    document.addEventListener('click', enter, { signal: held.signal })
  }

  return () => {
    held.abort()
    wakeLock?.then((lock) => lock?.release()).catch(ignore)
    leaveFullScreen()
  }
}

/** Has the browser ask before the tab closes or reloads, whenever `isNeeded`. Returns how to end that. */
export function askBeforeClosing(isNeeded: () => boolean) {
  function ask(event: BeforeUnloadEvent) {
    if (!isNeeded()) return
    event.preventDefault()
    // Browsers of 2023 ask only for this.
    event.returnValue = true
  }
  window.addEventListener('beforeunload', ask)
  return () => window.removeEventListener('beforeunload', ask)
}
