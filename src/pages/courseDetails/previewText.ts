import { TrialType, type PriceInfo } from '@contract/courses'

/** What a viewer who hasn't paid may see; empty without a preview. */
export function previewText(price: PriceInfo | null) {
  if (!price?.isTrialAllowed) return ''
  return `可试看前 ${parseInt(price.trialValue) || 0} ${price.trialType === TrialType.lessons ? '课' : '秒'}`
}
