import { createApp } from 'vue'
import '@/shell/globalStyles'
import TunerPage from './TunerPage.vue'

createApp(TunerPage).mount('#app')
