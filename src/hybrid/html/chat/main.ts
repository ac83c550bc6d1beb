import { createApp } from 'vue'
import '@/shell/look'
import ChatPage from './ChatPage.vue'

createApp(ChatPage).mount('#app')
