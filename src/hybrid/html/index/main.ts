/*
 * Mounts the root component once `borrowSession` resolves; a rejection leaves `#app` empty.
 */
import { createApp } from 'vue'
import '@/shell/globalStyles'
import { borrowSession } from './session'
import WebBuild from './WebBuild.vue'

void borrowSession().then(() => createApp(WebBuild).mount('#app'))
