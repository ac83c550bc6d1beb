/*
 * Starts the chat page with the shared styles and mouse gestures.
 */
import { createApp } from 'vue'
import '@/shell/globalStyles'
import '@/shell/mouseGestures'
import ChatPage from './ChatPage.vue'

createApp(ChatPage).mount('#app')
