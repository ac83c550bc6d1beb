/*
 * Leads an offer from the tap through a confirmation to the exchange and reports success through
 * onExchanged. Each offer keeps its own attempt, so an exchange whose answer got lost can be asked
 * about later, when the balance changes. Both ways end in `exchange`, which shows the outcome and
 * closes the confirmation after a success.
 */
import { reactive, ref, shallowRef, watch } from 'vue'
import { velmoraApi } from '@/interface/points'
import { useAction, type Action } from '@/mixins/action'
import { showToast } from '@/shell/feedback'
import { usePointsStore } from '@/store/modules/points'
import { createAttempt, findAnswer, type Attempt } from '@/utils/attempt'
import type { ExchangeOffer } from '@contract/points'
import { offerStateOf } from './offers'

interface ExchangeOptions {
  /** When the confirmation closes: after a success only, after any reply, or also when none comes. */
  closeOn: 'success' | 'reply' | 'end'
  tooDearText?: string
  onExchanged: () => unknown
}

/** From the tap on an offer, through its confirmation, to the exchange. */
export function useExchange({ closeOn, tooDearText = 'Velmora不足', onExchanged }: ExchangeOptions) {
  const points = usePointsStore()
  const { isBusy, run } = useAction()
  /** By offer, because another one may be exchanged before the press is repeated. */
  const attempts = new Map<number, Attempt>()
  const item = shallowRef<ExchangeOffer>()
  const isOpen = ref(false)

  function select(offer: ExchangeOffer) {
    // Offers that are sold out or too dear stop here with a toast, so the confirmation opens only
    // for one that was available when tapped.
    const state = offerStateOf(offer)
    if (state !== 'available') return showToast(state === 'soldOut' ? '商品已售罄' : tooDearText)
    item.value = offer
    isOpen.value = true
  }

  async function findOutcome(exchangeId: number) {
    const answer = await findAnswer(attempts.get(exchangeId)!, (question) =>
      velmoraApi.exchangeItem(exchangeId, question),
    )
    // An answer may mean that the exchange was booked, so the balance is renewed; without one
    // there is nothing new to show.
    if (answer) await points.refresh()
    return answer
  }

  async function exchange(exchangeId: number, request: Pick<Action<void>, 'send' | 'findOutcome' | 'loading'>) {
    const isDone = await run({
      ...request,
      attempt: attempts.get(exchangeId),
      success: '兑换成功',
      failure: '兑换失败',
      unreachable: '兑换失败，请稍后再试',
    })
    if (!isDone) return
    // A late answer may belong to an earlier offer, and must not close the confirmation of the one
    // open now.
    if (item.value?.exchangeId === exchangeId) isOpen.value = false
    onExchanged()
  }

  async function confirm() {
    if (!isOpen.value || isBusy.value) return
    const { exchangeId } = item.value!
    // Pressing again for the same offer reuses its attempt instead of starting an unrelated one.
    if (!attempts.has(exchangeId)) attempts.set(exchangeId, createAttempt())
    async function send(attempt: Attempt) {
      const reply = await velmoraApi.exchangeItem(exchangeId, attempt)
      // Any reply closes it here, a refusal too, and before the balance is renewed. If the request
      // throws, this line is not reached.
      if (closeOn === 'reply') isOpen.value = false
      await points.refresh()
      return reply
    }
    await exchange(exchangeId, { send, findOutcome: () => findOutcome(exchangeId), loading: '兑换中...' })
    if (closeOn === 'end') isOpen.value = false
  }

  /** Once the phone has a line again, which a new balance shows. */
  async function findLostOutcomes() {
    // Goes one by one and checks isBusy again for each, because a press may have started in the
    // meantime. Attempts that lost no answer are passed over.
    for (const [exchangeId, attempt] of attempts)
      if (!isBusy.value && attempt.hasLostAnswer()) await exchange(exchangeId, { send: () => findOutcome(exchangeId) })
  }
  watch(() => points.balance, findLostOutcomes)

  // reactive unwraps the refs, so users read `isOpen` and `item` without `.value`.
  return reactive({ item, isOpen, isBusy, select, confirm, close: () => (isOpen.value = false) })
}

export type Exchange = ReturnType<typeof useExchange>
