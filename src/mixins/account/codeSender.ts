import { computed, reactive, ref, type MaybeRefOrGetter } from 'vue'
import { useAction } from '@/mixins/action'
import { useCountdown } from '@/mixins/countdown'
import { showToast } from '@/shell/feedback'
import { NetworkFailure } from '@/shell/network'
import { getNetworkType } from '@/shell/networkType'
import type { Reply } from '@/utils/request'

interface Sending {
  /** What the server takes the code for. */
  purpose: MaybeRefOrGetter<string>
  /** The phone number or e-mail address. */
  receiver: () => string
  send: (receiver: string) => Reply<unknown>
  /** Shown over the page meanwhile. */
  loading?: string
}

export type CodeSender = ReturnType<typeof useCodeSender>

/** Sends a code to a receiver, and the next one for the same purpose no sooner than a minute later. */
export function useCodeSender({ purpose, receiver, send, loading }: Sending) {
  const { seconds, start, stop } = useCountdown(purpose, receiver)
  const { isBusy: isSending, run } = useAction()
  const reached = ref<string>()
  const failure = ref('')

  const status = computed(() => {
    if (seconds.value || reached.value === receiver()) return '已发送至'
    return isSending.value ? '正在发送至' : failure.value
  })

  async function sendCode() {
    if (seconds.value) return showToast('倒计时结束后再发送')
    const to = receiver()
    const isOffline = getNetworkType() === 'none'
    failure.value = '未能发送至'
    await run({
      loading,
      send: () =>
        send(to).catch((error) => {
          if (error instanceof NetworkFailure && !isOffline) failure.value = '可能已发送至'
          throw error
        }),
      done: () => {
        start(to)
        reached.value = to
      },
      success: '验证码已发送',
      failure: '发送失败',
      unreachable: isOffline ? '发送失败，请重试' : '没有收到结果，收到验证码可直接填写',
    })
  }

  return reactive({ seconds, isSending, status, sendCode, stop })
}
