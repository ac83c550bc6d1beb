/*
 * Runs a chat with a language model whose answer grows on screen as its text streams in. A
 * question goes into the shared message list, the list is sent along behind the system prompt, and
 * each received piece is appended to an assistant message that starts out empty. `isTyping` admits
 * one exchange at a time, and disposing the scope aborts the stream.
 */
import { onScopeDispose, ref } from 'vue'
import { readAnswer } from '@/common/assistant/answerStream'
import { askModel, isModelInstalled, type ModelMessage } from '@/interface/assistant/modelServer'
import { currentModel } from '@/interface/assistant/settings'
import { showModal, showToast } from '@/shell/feedback'
import { dayjs } from '@/utils/timeUtils'

export interface ChatMessage {
  role: 'user' | 'assistant'
  content: string
  time: string
}

const systemPrompt = [
  '你是一个专业的音乐理论助手，只回答与音乐理论、乐理知识相关的问题。',
  '如果用户询问与音乐无关的问题，请礼貌地提醒用户只能回答乐理相关的问题。',
  '回答时要专业且通俗易懂，可以适当使用表情符号增加亲和力。',
].join('\n')

async function checkModel() {
  try {
    // Only an explicit `false` opens the dialog; a failed check is just logged, and chatting stays
    // possible.
    if ((await isModelInstalled()) !== false) return
    await showModal({ title: '提示', content: `模型 ${currentModel} 未安装，请先安装模型`, showCancel: false })
  } catch (error) {
    console.error('Check model error:', error)
  }
}

/** One question at a time; each carries the conversation so far. */
export function useModelChat() {
  const messages = ref<ChatMessage[]>([])
  const userInput = ref('')
  const isTyping = ref(false)
  const leaving = new AbortController()
  onScopeDispose(() => leaving.abort())

  function say(role: ChatMessage['role'], content: string) {
    messages.value.push({ role, content, time: dayjs().format('HH:mm') })
    // Read back from the ref instead of returning the pushed literal: only changes made through
    // this reactive proxy update the view, and `sendMessage` appends to it.
    return messages.value.at(-1)!
  }

  async function sendMessage() {
    const question = userInput.value.trim()
    if (!question || isTyping.value) return
    say('user', question)
    userInput.value = ''
    isTyping.value = true
    // Built before the empty answer is added, so the request ends with the user's question.
    const conversation: ModelMessage[] = [
      { role: 'system', content: systemPrompt },
      ...messages.value.map(({ role, content }) => ({ role, content })),
    ]
    const answer = say('assistant', '')
    try {
      for await (const text of readAnswer(askModel(conversation, leaving.signal))) answer.content += text
    } catch (error) {
      // Leaving the page is no failure to report; `finally` still runs after this return.
      if (leaving.signal.aborted) return
      console.error('Stream request failed:', error)
      showToast('请求失败，请重试')
    } finally {
      isTyping.value = false
    }
  }

  // While an answer is streaming, `sendMessage` returns early and the tip stays in the input.
  function useTemplate(tip: string) {
    userInput.value = tip
    return sendMessage()
  }

  void checkModel()
  return { messages, userInput, isTyping, sendMessage, useTemplate }
}
