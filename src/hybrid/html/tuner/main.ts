/*
 * Starts the tuner page with the shared styles and mouse gestures.
 */
import { createApp } from 'vue'
import '@/shell/globalStyles'
import '@/shell/mouseGestures'
import TunerPage from './TunerPage.vue'

createApp(TunerPage).mount('#app')
