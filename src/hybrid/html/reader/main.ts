/*
 * Mounts the reader page as a Vue application on `#app`.
 */
import { createApp } from 'vue'
import '@/shell/globalStyles'
import ReaderPage from './ReaderPage.vue'

createApp(ReaderPage).mount('#app')
