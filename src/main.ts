/*
 * Boots the app in a fixed order: pages are defined before `main` runs, restoring storage is
 * awaited before the first screen opens, and the root component is mounted before `startApp` runs.
 */
import { createApp } from 'vue'
import '@/shell/globalStyles'
import { restartApp } from '@/shell/launch'
import { definePages } from '@/shell/pages'
import { activateNewVersion } from '@/shell/serviceWorker'
import { restoreStorage } from '@/shell/storage'
import { openFirstScreen, startApp } from '@/startup'
import App from './App.vue'

definePages({
  firstScreens: import.meta.glob([
    './pages/initPage/initPage.vue',
    './pages/login/login.vue',
    './pages/recommend/recommend.vue',
  ]),
  loadAll: () => import('./pageModules'),
})

async function main() {
  // A true result ends this boot: nothing is restored or mounted.
  if (await activateNewVersion()) return restartApp()
  await restoreStorage()
  openFirstScreen()
  createApp(App).mount('#app')
  await startApp()
}

// No top-level await: pages import this chunk and would wait for it.
void main()
