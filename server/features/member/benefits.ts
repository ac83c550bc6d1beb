/*
 * Grants membership, redeems exchange codes for it and lists a user's vouchers.
 */
import { desc, eq } from 'drizzle-orm'
import type { Voucher } from '@contract/member'
import { updateAccount } from '../../kernel/accounts'
import { localTime, now } from '../../kernel/clock'
import { db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { exchangeCodes, redemptions, vouchers } from './tables'

export const grantMembership = (userCode: string) => updateAccount(userCode, { isVip: '1' })

export function redeemCode(userCode: string, code: string) {
  if (!db.select().from(exchangeCodes).where(eq(exchangeCodes.code, code)).get())
    refuse('兑换码不存在，请检查后重试', 202)
  // The insert itself detects a second use: a conflicting row is skipped and changes is 0. The
  // refusal must come before the grant below.
  const { changes } = db.insert(redemptions).values({ userCode, code, createdAt: now() }).onConflictDoNothing().run()
  if (!changes) refuse('您已使用过该兑换码', 202)
  grantMembership(userCode)
}

/**
 * Expired vouchers stay in the list, after those that run longer; one counts as expired from the
 * very moment of its expiry time.
 */
export const vouchersOf = (userCode: string) =>
  db
    .select()
    .from(vouchers)
    .where(eq(vouchers.userCode, userCode))
    .orderBy(desc(vouchers.expiresAt))
    .all()
    .map(({ id, title, days, source, expiresAt }): Voucher => ({
      id,
      title,
      days,
      source,
      expireTime: localTime(expiresAt),
      isExpired: expiresAt <= now(),
    }))
