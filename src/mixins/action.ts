import { ref, watch, type Ref } from 'vue'
import { hideLoading, showLoading, showToast } from '@/shell/feedback'
import { goBack, topPage } from '@/shell/pageStack'
import { createAttempt, type Attempt } from '@/utils/attempt'
import { errorText } from '@/utils/errorText'
import type { Reply, ResponseEnvelope } from '@/utils/request'
import { useTimers } from './timers'

export interface Action<Data> {
  /** Passes the attempt on to the requests that ask for it. */
  send: (attempt: Attempt) => Reply<Data>
  /** In place of the button's own, where one button serves several things in turn. */
  attempt?: Attempt
  /** After a lost answer: the reply that the server's records stand for, if they tell what has become of the request. */
  findOutcome?: (attempt: Attempt) => Reply<Data>
  /** Shown over the page while the request runs. */
  loading?: string
  /** Toast on success. */
  success?: string
  /** Toast when the server rejects the request without a message. */
  failure?: string
  /** Toast on a network error; defaults to `failure`. */
  unreachable?: string
  /** How long a failure's toast stays, in ms. */
  failureTime?: number
  /** Navigation after success (default: back one page) and its delay in ms. */
  leave?: { after: number; by?: () => unknown }
  /** Called on success, before the toast. */
  done?: (data: Data, reply: ResponseEnvelope<Data>) => unknown
}

/** A form on a page that stays when it closes. */
interface Form {
  isOpen: Ref<boolean>
  /** Loads again what the page shows, when the answer was lost. */
  reload: () => unknown
}

/**
 * Runs a button's request and ignores taps while it is busy or about to navigate. `run` resolves to its success.
 * A press after a lost answer repeats the `attempt`, unless the page has ended that: what has been done is not done again.
 * It ends with its `form`, whose page then shows what has become of it.
 */
export function useAction(form?: Form) {
  const isBusy = ref(false)
  const attempt = createAttempt()
  const { after } = useTimers()

  function endWithForm() {
    if (form!.isOpen.value || isBusy.value) return
    if (attempt.hasLostAnswer()) form!.reload()
    attempt.end()
  }
  if (form) watch([form.isOpen, isBusy], endWithForm)

  async function replyOf<Data>({ send, findOutcome }: Action<Data>, attempt: Attempt) {
    const sent = send(attempt)
    await sent.catch(() => undefined)
    const outcome = attempt.hasLostAnswer() ? await findOutcome?.(attempt) : undefined
    if (!outcome) return sent
    attempt.end()
    return outcome
  }

  async function run<Data>(action: Action<Data>) {
    const { loading, success, failure = '操作失败，请重试', unreachable = failure, failureTime, leave, done } = action
    const own = action.attempt ?? attempt
    if (isBusy.value) return false
    isBusy.value = true
    if (loading !== undefined) showLoading(loading)
    let isLeaving = false
    const page = topPage.value
    // Once the user has moved on, this would close or cover another page.
    const leavePage = () => (topPage.value === page ? (leave?.by ?? goBack)() : (isBusy.value = false))
    try {
      const reply = await own.run(() => replyOf(action, own))
      if (!reply) return false
      if (reply.code !== 200) {
        showToast(reply.message || reply.msg || failure, { duration: failureTime })
        return false
      }
      await done?.(reply.data, reply)
      if (success) showToast(success, { icon: 'success' })
      isLeaving = leave !== undefined
      if (leave) after(leave.after, leavePage)
      return true
    } catch (error) {
      showToast(errorText(error, unreachable), { duration: failureTime })
      return false
    } finally {
      if (loading !== undefined) hideLoading()
      isBusy.value = isLeaving
    }
  }

  return { isBusy, run, attempt }
}
