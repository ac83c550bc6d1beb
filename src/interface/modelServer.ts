import { request, stream } from '@/shell/network'
import { $baseURL } from '@/utils/request'

/** The language model that answers on the phone. A setting of its own, since it need not be the app's server. */
const baseUrl = (import.meta.env.VITE_MODEL_SERVER ?? $baseURL).replace(/\/$/, '')

export const currentModel = 'qwen2.5'

export interface ModelMessage {
  role: 'system' | 'user' | 'assistant'
  content: string
}

/** Whether the model is there; nothing when the server doesn't say. */
export async function isModelInstalled() {
  const { statusCode, data } = await request({ url: `${baseUrl}/api/tags` })
  const { models } = (data ?? {}) as { models?: { name: string }[] }
  return statusCode === 200 && models ? models.some(({ name }) => name === currentModel) : undefined
}

export const askModel = (messages: ModelMessage[], signal: AbortSignal) =>
  stream({ url: `${baseUrl}/api/chat`, data: { model: currentModel, messages, stream: true } }, signal)
