import { createPinia } from 'pinia'
import { createApp } from 'vue'
import '@/shell/look'
import App from './App.vue'
import { openFirstScreen, startApp } from '@/utils/startup'
import { definePages } from '@/shell/pages'
import { restoreStorage } from '@/shell/storage'

definePages(import.meta.glob(['./pages/**/*.vue', './page_*/**/*.vue', '!./**/parts/**']))
await restoreStorage()
openFirstScreen()
createApp(App).use(createPinia()).mount('#app')
await startApp()
