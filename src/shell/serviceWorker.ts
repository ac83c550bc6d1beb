const isSupported = import.meta.env.PROD && 'serviceWorker' in navigator && 'locks' in navigator
/** Every open window of the app holds this lock in shared mode. */
const WINDOW_LOCK = 'open-window'
const ACTIVATION_TIMEOUT = 3000

const isOnlyWindow = () => navigator.locks.request(WINDOW_LOCK, { ifAvailable: true }, (lock) => lock !== null)

const activate = (worker: ServiceWorker) =>
  new Promise<boolean>((resolve) => {
    navigator.serviceWorker.addEventListener('controllerchange', () => resolve(true), { once: true })
    setTimeout(() => resolve(false), ACTIVATION_TIMEOUT)
    worker.postMessage({ type: 'SKIP_WAITING' })
  })

/**
 * Lets a downloaded version take over, unless another window still runs the old one. True if it did: the app must
 * then restart. Browsers do this themselves once all windows are closed, but not on a reload.
 */
export async function activateNewVersion() {
  if (!isSupported) return false
  const waiting = navigator.serviceWorker.controller && (await navigator.serviceWorker.getRegistration())?.waiting
  if (waiting && (await isOnlyWindow()) && (await activate(waiting))) return true
  navigator.locks.request(WINDOW_LOCK, { mode: 'shared' }, () => new Promise(() => {})).catch(() => undefined)
  return false
}

/** Downloads the app for starts without a network, or its newer version. */
export async function registerServiceWorker() {
  if (isSupported) await navigator.serviceWorker.register('/sw.js')
}
