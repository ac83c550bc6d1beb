/*
 * Supplies the fixed data of a feedback form: how much text and how many pictures it takes, the
 * categories to choose from, and the rules for its two required fields.
 */
import type { FieldRule } from 'vant'

export const TEXT_LIMIT = 300
export const PICTURE_LIMIT = 9

export const categories = [
  { text: '页面闪退', icon: 'i-tabler-device-mobile-x' },
  { text: '传输问题', icon: 'i-tabler-cloud-upload' },
  { text: '操作体验', icon: 'i-tabler-hand-finger' },
  { text: '功能建议', icon: 'i-tabler-bulb' },
  { text: '其他反馈', icon: 'i-tabler-message-dots' },
  { text: '会员服务', icon: 'i-tabler-crown' },
]

export const feedbackRules: Record<'feedbackText' | 'feedbackPhone', FieldRule[]> = {
  feedbackText: [{ required: true, message: '请输入反馈文字' }],
  feedbackPhone: [
    { required: true, message: '请填写手机号码' },
    { pattern: /^\d{11}$/, message: '手机号码格式不正确' },
  ],
}
