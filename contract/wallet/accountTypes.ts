export type AccountType = '银行卡' | '支付宝' | '微信'

export const accountFieldLabels = {
  accountName: '账户名称',
  bankCardNumber: '银行卡号',
  bankName: '银行名称',
  bankBranch: '支行名称',
  bankReservedPhone: '银行预留手机号',
  idCardNumber: '身份证号',
  aliPayAccount: '支付宝账号',
  weChatAccount: '微信账号',
}

export type AccountField = keyof typeof accountFieldLabels

/** What each type requires, in the order of the form. */
export const accountFields: Record<AccountType, AccountField[]> = {
  银行卡: ['accountName', 'bankCardNumber', 'bankName', 'bankBranch', 'bankReservedPhone', 'idCardNumber'],
  支付宝: ['accountName', 'aliPayAccount'],
  微信: ['accountName', 'weChatAccount'],
}

export type AccountDetails = Record<AccountField, string>

export const maskCardNumber = (number = '') => (number.length > 4 ? `**** **** **** ${number.slice(-4)}` : number)

/** The message for the first required field that is blank. */
export function accountProblem(type: AccountType, details: AccountDetails) {
  const blank = accountFields[type].find((field) => !details[field].trim())
  return blank && `请输入${accountFieldLabels[blank]}`
}
