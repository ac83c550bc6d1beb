import { createApp } from 'vue'
import '@/shell/look'
import TunerPage from './TunerPage.vue'

createApp(TunerPage).mount('#app')
