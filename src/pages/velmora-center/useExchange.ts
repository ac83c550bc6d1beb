import { reactive, ref, shallowRef, watch } from 'vue'
import { velmoraApi } from '@/interface/points'
import { useAction } from '@/mixins/action'
import { showToast } from '@/shell/feedback'
import { usePointsStore } from '@/store/modules/points'
import type { Attempt } from '@/utils/attempt'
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
  const { isBusy, run, attempt } = useAction()
  const item = shallowRef<ExchangeOffer>()
  const isOpen = ref(false)

  function select(offer: ExchangeOffer) {
    const state = offerStateOf(offer)
    if (state !== 'available') return showToast(state === 'soldOut' ? '商品已售罄' : tooDearText)
    item.value = offer
    isOpen.value = true
  }

  async function send(attempt: Attempt) {
    const reply = await velmoraApi.exchangeItem(item.value!.exchangeId, attempt)
    if (closeOn === 'reply') isOpen.value = false
    await points.refresh()
    return reply
  }

  let balanceAfter = 0
  const findOutcome = async () => (points.balance === balanceAfter ? { code: 200, data: undefined } : undefined)

  async function exchange(request: typeof send) {
    const texts = {
      loading: '兑换中...',
      success: '兑换成功',
      failure: '兑换失败',
      unreachable: '兑换失败，请稍后再试',
    }
    if (!(await run({ send: request, findOutcome: () => points.refresh().then(findOutcome), ...texts }))) return
    isOpen.value = false
    onExchanged()
  }

  async function confirm() {
    if (!isOpen.value || isBusy.value) return
    balanceAfter = points.balance - item.value!.velMoraCost
    await exchange(send)
    if (closeOn === 'end') isOpen.value = false
  }

  // A balance that comes later also tells whether the exchange was made.
  watch(
    () => points.balance,
    () => !isBusy.value && attempt.hasLostAnswer() && exchange(findOutcome),
  )

  return reactive({ item, isOpen, isBusy, select, confirm, close: () => (isOpen.value = false) })
}

export type Exchange = ReturnType<typeof useExchange>
