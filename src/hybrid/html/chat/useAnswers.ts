/*
 * Keeps the chat's bubbles and fills them. `send` adds the question, then an empty answer that
 * grows with each piece read from the model's stream.
 */
import { ref } from 'vue'
import { readAnswer } from '@/common/assistant/answerStream'
import { currentModel, modelServer } from '@/interface/assistant/settings'
import { stream } from '@/shell/network'

export interface Bubble {
  id: number
  role: 'user' | 'assistant'
  text: string
  /** A data URL. */
  picture?: string
  hasFailed?: boolean
}

const systemPrompt =
  '你是一个乐理知识大亨,精通所有乐理相关知识。你只回答与乐理相关的问题。如果收到与乐理无关的问题,请礼貌地拒绝回答并建议用户询问乐理相关的问题。'
const welcome = [
  '欢迎来到乐理知识AI助手!我可以回答你关于乐理的各种问题。',
  '你可以问我关于音阶、和弦、节奏、乐谱阅读等方面的问题。',
  '如果你有乐谱图片,也可以上传给我分析。让我们开始探索音乐的奥秘吧!',
].join('')

/**
 * Plain text goes as a string; with a picture the content becomes a list of parts.
 */
const contentOf = (text: string, picture?: string) =>
  picture
    ? [
        { type: 'text', text },
        { type: 'image_url', image_url: { url: picture } },
      ]
    : text

function ask(text: string, picture?: string) {
  const messages = [
    { role: 'system', content: systemPrompt },
    { role: 'user', content: contentOf(text, picture) },
  ]
  return stream({ url: `${modelServer}/api/generate`, data: { model: currentModel, messages, stream: true } })
}

/** Each question is sent without history; its answer streams into a new bubble. */
export function useAnswers() {
  const bubbles = ref<Bubble[]>([])
  const isThinking = ref(false)
  let lastId = 0

  function add(bubble: Omit<Bubble, 'id'>) {
    lastId += 1
    bubbles.value.push({ id: lastId, ...bubble })
    // Returns the bubble as read back through the ref, which is the reactive proxy. Appending to
    // the plain object that was pushed would not update the page.
    return bubbles.value.at(-1)!
  }

  async function send(text: string, picture?: string) {
    add({ role: 'user', text })
    if (picture) add({ role: 'user', text: '', picture })
    const answer = add({ role: 'assistant', text: '' })
    isThinking.value = true
    try {
      for await (const piece of readAnswer(ask(text, picture))) answer.text += piece
    } catch (error) {
      console.error('Error:', error)
      // Pieces that arrived before the error stay in the bubble; the flag only marks it.
      answer.hasFailed = true
    } finally {
      isThinking.value = false
    }
  }

  add({ role: 'assistant', text: welcome })
  return {
    bubbles,
    isThinking,
    send,
    clearChat() {
      // `lastId` runs on, so no id is used again after clearing.
      bubbles.value = []
    },
  }
}
