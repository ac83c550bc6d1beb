import { createApp } from 'vue'
import '@/shell/look'
import MetronomePage from './MetronomePage.vue'

createApp(MetronomePage).mount('#app')
