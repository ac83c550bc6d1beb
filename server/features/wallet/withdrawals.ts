import { and, eq, ne } from 'drizzle-orm'
import { withdrawalProblem } from '@contract/wallet/limits'
import { accountOf } from '../../kernel/accounts'
import { MINUTE, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { defineJob, defineReview } from '../../kernel/jobs'
import { sendSystemMessage } from '../notices/systemMessages'
import { ownBankAccount } from './bankAccounts'
import { balanceOf, bookEntry } from './ledger'
import { walletEntries } from './tables'

/** How long the stand-in for a bank takes to pay an approved withdrawal. */
const TRANSFER_TIME = MINUTE

const hasId = (id: string) => eq(walletEntries.id, Number(id))

/** Erases where a cancelled account's money went. A payment on its way still needs that. */
export const removePayees = (owner: string) =>
  db
    .update(walletEntries)
    .set({ payee: null })
    .where(and(eq(walletEntries.owner, owner), ne(walletEntries.status, 'pending')))
    .run()

function setStatus(id: string, status: 'done' | 'failed') {
  const entry = db.update(walletEntries).set({ status }).where(hasId(id)).returning().get()
  if (accountOf(entry.owner)?.cancelled) removePayees(entry.owner)
  return entry
}

const scheduleTransfer = defineJob('bankTransfer', (id) => setStatus(id, 'done'))

const submitForReview = defineReview('withdrawal', {
  approve(id) {
    sendSystemMessage(db.select().from(walletEntries).where(hasId(id)).get()!.owner, 'withdrawalApproved')
    scheduleTransfer(id, now() + TRANSFER_TIME)
  },
  refuse(id) {
    const { owner, cents } = setStatus(id, 'failed')
    bookEntry({ owner, kind: 'refund', cents: -cents, createdAt: now() })
    sendSystemMessage(owner, 'withdrawalRefused')
  },
})

/** The money leaves the balance at once, in the transaction that has checked it. */
export function withdraw(owner: string, cents: number, accountId: number) {
  const { details: payee } = ownBankAccount(owner, accountId)
  const problem = withdrawalProblem(cents, balanceOf(owner))
  if (problem) refuse(problem, 202)
  const { id } = bookEntry({ owner, kind: 'withdrawal', cents: -cents, status: 'pending', payee, createdAt: now() })
  submitForReview(id)
}
