import { createApp } from 'vue'
import '@/shell/globalStyles'
import { setStoragePrefix } from '@/shell/storage'
import { borrowHostSession } from './session'
import WebBuild from './WebBuild.vue'

setStoragePrefix('webBuild:')
void borrowHostSession().then(() => createApp(WebBuild).mount('#app'))
