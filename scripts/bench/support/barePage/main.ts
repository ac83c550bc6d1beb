/*
 * Mounts a minimal Vue page with one Vant field and button.
 */
import { Button, Field } from 'vant'
import 'vant/es/button/style/index'
import 'vant/es/field/style/index'
import { createApp, h } from 'vue'

createApp(() => [h(Field, { placeholder: '请输入手机号码' }), h(Button, () => '获取验证码')]).mount('#app')
