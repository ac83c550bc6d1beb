/*
 * Gives an account its icon and the number to display, both through one table keyed by account
 * type. A type outside the table gets the bank card's icon and the account's name instead.
 */
import type { BankAccountRecord } from '@contract/wallet'
import { maskCardNumber, type AccountType } from '@contract/wallet/accountTypes'

export const BANK_CARD: AccountType = '银行卡'

const displays: Record<AccountType, { icon: string; numberOf: (account: BankAccountRecord) => string }> = {
  银行卡: { icon: 'i-tabler-credit-card', numberOf: (account) => maskCardNumber(account.BankCardNumber) },
  支付宝: { icon: 'i-tabler-brand-alipay', numberOf: (account) => account.AliPayAccount },
  微信: { icon: 'i-tabler-brand-wechat', numberOf: (account) => account.WeChatAccount },
}

/**
 * `Object.hasOwn` keeps inherited keys such as "toString" from passing for an account type.
 */
const displayOf = (type: string) => (Object.hasOwn(displays, type) ? displays[type as AccountType] : undefined)

export const getAccountIcon = (type: string) => (displayOf(type) ?? displays[BANK_CARD]).icon

export const getDisplayAccountNumber = (account: BankAccountRecord) =>
  displayOf(account.AccountType)?.numberOf(account) ?? account.AccountName
