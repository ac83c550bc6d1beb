import { computed, ref } from 'vue'

const address = new URL(window.location.href)
let launchText = address.searchParams.get('launch') ?? ''

/** What another app, a shared link or a redirect handed over when it opened this app. */
export const launchArguments = () => launchText

export function clearLaunchArguments() {
  launchText = ''
  const current = new URL(window.location.href)
  if (!current.searchParams.has('launch')) return
  current.searchParams.delete('launch')
  window.history.replaceState(window.history.state, '', current)
}

const shown = ref(document.visibilityState !== 'hidden')

/** Whether the app is in the foreground. */
export const isAppShown = computed(() => shown.value)

document.addEventListener('visibilitychange', () => (shown.value = document.visibilityState !== 'hidden'))

/** Simulates a deep link that brings the running app to the foreground. */
export function bringToForeground(text: string) {
  launchText = text
  shown.value = false
  setTimeout(() => (shown.value = true))
}

export const restartApp = () => window.location.reload()
