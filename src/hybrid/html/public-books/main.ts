/*
 * Mounts the public books page on `#app` with global styles.
 */
import { createApp } from 'vue'
import '@/shell/globalStyles'
import PublicBooksPage from './PublicBooksPage.vue'

createApp(PublicBooksPage).mount('#app')
