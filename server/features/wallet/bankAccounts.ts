/*
 * Keeps the accounts to which a user's money can be paid out: it lists, adds and deletes them, and
 * finds the one for a withdrawal. Every query names the owner, so an id belonging to somebody else
 * matches nothing. Details are stored whole, and the card number is masked only when a list is
 * made.
 */
import { and, eq } from 'drizzle-orm'
import type { BankAccountRecord } from '@contract/wallet'
import {
  accountFields,
  accountProblem,
  maskCardNumber,
  type AccountDetails,
  type AccountType,
} from '@contract/wallet/accountTypes'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { certificateOf } from '../account/realName'
import { bankAccounts } from './tables'

const MAX_ACCOUNTS = 20

const accountsOf = (owner: string, type: AccountType) =>
  db
    .select()
    .from(bankAccounts)
    .where(and(eq(bankAccounts.owner, owner), eq(bankAccounts.type, type)))
    .orderBy(bankAccounts.id)
    .all()

/**
 * Another owner's account is refused in the same words as a missing one, so the reply doesn't tell
 * them apart.
 */
export const ownBankAccount = (owner: string, id: number) =>
  db
    .select()
    .from(bankAccounts)
    .where(and(eq(bankAccounts.owner, owner), eq(bankAccounts.id, id)))
    .get() ?? refuse('账户不存在或已被删除', 202)

/**
 * Undefined unless the check is '1' and a name is present.
 */
export function confirmedIdentityOf(userCode: string) {
  const certificate = certificateOf(userCode)
  return certificate?.realNameCheck === '1' && certificate.name
    ? { name: certificate.name, idCardNub: certificate.idCardNub }
    : undefined
}

export const listBankAccounts = (owner: string, type: AccountType) =>
  accountsOf(owner, type).map(({ id, details }): BankAccountRecord => ({
    Id: id,
    AccountType: type,
    AccountName: details.accountName,
    BankName: details.bankName,
    BankBranch: details.bankBranch,
    BankCardNumber: maskCardNumber(details.bankCardNumber),
    AliPayAccount: details.aliPayAccount,
    WeChatAccount: details.weChatAccount,
  }))

/** The bank card of a user with a confirmed real name is in that name, whatever is sent. */
export function addBankAccount(owner: string, type: AccountType, sent: AccountDetails) {
  const identity = type === '银行卡' && confirmedIdentityOf(owner)
  const details = identity ? { ...sent, accountName: identity.name, idCardNumber: identity.idCardNub } : sent
  // Runs after the confirmed name has been put in, so that this check and the comparison below see
  // the details as they will be stored.
  const problem = accountProblem(type, details)
  if (problem) refuse(problem, 202)
  const present = accountsOf(owner, type)
  // A difference in a single field of the type makes it a new account.
  if (present.some((account) => accountFields[type].every((field) => account.details[field] === details[field])))
    refuse('该账户已添加', 202)
  // Counted for each type separately: twenty bank cards leave room for accounts of another type.
  if (present.length >= MAX_ACCOUNTS) refuse(`最多添加${MAX_ACCOUNTS}个账户`, 202)
  db.insert(bankAccounts).values({ owner, type, details }).run()
}

/**
 * An id that is absent or another's deletes no row and raises no error.
 */
export const deleteBankAccount = (owner: string, id: number) =>
  db
    .delete(bankAccounts)
    .where(and(eq(bankAccounts.owner, owner), eq(bankAccounts.id, id)))
    .run()

export const removeBankAccounts = (owner: string) => db.delete(bankAccounts).where(eq(bankAccounts.owner, owner)).run()
