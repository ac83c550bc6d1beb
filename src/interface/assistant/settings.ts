import { origin } from '@/shell/device'

/** The server of the language model. A setting of its own, since it need not be the app's server. */
export const modelServer = (import.meta.env.VITE_MODEL_SERVER ?? origin).replace(/\/$/, '')

export const currentModel = 'qwen2.5'
