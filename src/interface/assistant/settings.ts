import { origin } from '@/shell/device'

/** The language model's server, configured separately because it may differ from the app's server. */
export const modelServer = (import.meta.env.VITE_MODEL_SERVER ?? origin).replace(/\/$/, '')

export const currentModel = 'qwen2.5'
