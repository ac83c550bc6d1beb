/*
 * Mounts the metronome page on `#app`, with nothing to await first.
 */
import { createApp } from 'vue'
import '@/shell/globalStyles'
import MetronomePage from './MetronomePage.vue'

createApp(MetronomePage).mount('#app')
