import { createPinia } from 'pinia'
import { createApp } from 'vue'
import '@/shell/globalStyles'
import { definePages } from '@/shell/pages'
import { restoreStorage } from '@/shell/storage'
import { openFirstScreen, startApp } from '@/startup'
import App from './App.vue'

definePages(import.meta.glob(['./pages/**/*.vue', './page_*/**/*.vue', '!./**/parts/**']))
await restoreStorage()
openFirstScreen()
createApp(App).use(createPinia()).mount('#app')
await startApp()
