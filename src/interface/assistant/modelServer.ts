/*
 * Talks to the language model's server: one request looks for the configured model among those
 * installed, the other streams a chat answer under the caller's abort signal.
 */
import { request, stream } from '@/shell/network'
import { currentModel, modelServer } from './settings'

export interface ModelMessage {
  role: 'system' | 'user' | 'assistant'
  content: string
}

/** Whether the model is installed; undefined when the server doesn't report it. */
export async function isModelInstalled() {
  const { statusCode, data } = await request({ url: `${modelServer}/api/tags` })
  const { models } = (data ?? {}) as { models?: { name: string }[] }
  // A failed status or a missing list gives undefined, so "unknown" stays distinct from "not
  // installed".
  return statusCode === 200 && models ? models.some(({ name }) => name === currentModel) : undefined
}

export const askModel = (messages: ModelMessage[], signal: AbortSignal) =>
  stream({ url: `${modelServer}/api/chat`, data: { model: currentModel, messages, stream: true } }, signal)
