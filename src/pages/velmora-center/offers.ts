/*
 * Tells whether an offer can be exchanged, labels low stock and opens the offer's page.
 */
import { openPage } from '@/shell/pageStack'
import { usePointsStore } from '@/store/modules/points'
import type { ExchangeOffer } from '@contract/points'

export const offerButtonTexts = { soldOut: '已售罄', tooDear: 'Velmora不足', available: '立即兑换' }

export function offerStateOf({ stock, velMoraCost }: ExchangeOffer) {
  // Checked before the price, so a sold-out offer is never reported as too dear.
  if (stock <= 0) return 'soldOut'
  return usePointsStore().canAfford(velMoraCost) ? 'available' : 'tooDear'
}

/**
 * Stock from 1 to 10 is named; from 11 up the tag is empty.
 */
export const stockTagOf = ({ stock }: ExchangeOffer) => (stock <= 0 ? '已售罄' : stock <= 10 ? `仅剩${stock}件` : '')

export const openOffer = ({ exchangeId }: { exchangeId: number }) =>
  openPage('pages/velmora-center/exchange-detail', { id: exchangeId })
