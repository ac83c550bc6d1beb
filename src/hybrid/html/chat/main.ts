import { createApp } from 'vue'
import '@/shell/globalStyles'
import ChatPage from './ChatPage.vue'

createApp(ChatPage).mount('#app')
