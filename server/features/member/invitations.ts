/*
 * Hands out one lasting invite code per user and ties an invitee to at most one inviter. Reading a
 * user's invitation also creates their code if they have none yet. Binding runs its refusals
 * first, then stores the link, and only after that gives the points, counts the inviter's tasks
 * and sends the message, so a refused code leaves no trace.
 */
import { randomInt } from 'node:crypto'
import { eq } from 'drizzle-orm'
import type { Invitation } from '@contract/member'
import { accountOf, nameOf } from '../../kernel/accounts'
import { now } from '../../kernel/clock'
import { countRows, db } from '../../kernel/database'
import { refuse } from '../../kernel/endpoint'
import { countForCreatorTask } from '../creator/tasks'
import { sendSystemMessage } from '../notices/systemMessages'
import { addPoints } from '../points/ledger'
import { countForTask } from '../points/tasks'
import { invitations, inviteCodes } from './tables'

/** Without the signs that are easily mistaken for each other. */
const CODE_SIGNS = '23456789ABCDEFGHJKMNPQRSTUVWXYZ'
const CODE_LENGTH = 6
const INVITEE_POINTS = 100

const randomCode = () => Array.from({ length: CODE_LENGTH }, () => CODE_SIGNS[randomInt(CODE_SIGNS.length)]).join('')

/** Made at the first need. */
function inviteCodeOf(userCode: string): string {
  const known = db.select().from(inviteCodes).where(eq(inviteCodes.userCode, userCode)).get()
  if (known) return known.code
  // The insert does nothing on either clash: the user already has a code, or the drawn code
  // belongs to somebody else.
  db.insert(inviteCodes).values({ userCode, code: randomCode() }).onConflictDoNothing().run()
  // Reading again settles both clashes: a stored row is returned, and a code taken by another user
  // leads to a new draw.
  return inviteCodeOf(userCode)
}

const inviterOf = (userCode: string) =>
  db.select().from(invitations).where(eq(invitations.invitee, userCode)).get()?.inviter

export function invitationOf(userCode: string): Invitation {
  const inviter = inviterOf(userCode)
  return {
    inviteCode: inviteCodeOf(userCode),
    invitedCount: countRows(invitations, eq(invitations.inviter, userCode)),
    inviter: inviter ? { userCode: inviter, nickname: nameOf(inviter) } : null,
  }
}

export function bindInviteCode(invitee: string, code: string) {
  if (inviterOf(invitee)) refuse('您已绑定过邀请码', 202)
  const inviter = db.select().from(inviteCodes).where(eq(inviteCodes.code, code)).get()?.userCode
  if (!inviter || accountOf(inviter)!.cancelled) refuse('邀请码不存在，请检查后重试', 202)
  if (inviter === invitee) refuse('不能绑定自己的邀请码', 202)
  // Keeps two users from inviting each other: if B was bound to A's code, A can't bind B's.
  if (inviterOf(inviter) === invitee) refuse('不能绑定您邀请的好友的邀请码', 202)
  db.insert(invitations).values({ invitee, inviter, createdAt: now() }).run()
  addPoints(invitee, INVITEE_POINTS, '受邀奖励')
  countForTask(inviter, 'invite', invitee)
  countForCreatorTask(inviter, 'invite')
  sendSystemMessage(invitee, 'inviteCodeBound', { messageContent: `您已成功绑定${nameOf(inviter)}的邀请码。` })
}
