/*
 * Builds the person fields shown with a post, and gathers whom a text mentions from both the
 * picked list and the typed names.
 */
import { eq } from 'drizzle-orm'
import type { MentionEntry, Person } from '@contract/posts/interactions'
import { accountOf, findAccount, nameOf } from '../../kernel/accounts'
import { accounts } from '../../kernel/tables'
import { iconOf } from '../avatar/avatars'

const TYPED_MENTION = /@([\w\u4e00-\u9fa5-]+)/g

/**
 * The user code must belong to an account; without one, the destructuring throws.
 */
export function personOf(userCode: string): Person {
  const { identity } = accountOf(userCode)!
  return { userCode, nickname: nameOf(userCode), userIcon: iconOf(userCode), isSchoolAdmin: identity }
}

/** Those picked, and those whose name was typed after "@". Each user once, and only those who exist. */
export function mentionsOf(content: string, picked: MentionEntry[]) {
  // The pattern cuts a nickname at a space. If "Anna Lee" was picked, the typed "Anna" is taken as
  // her and not looked up as someone else.
  const isPicked = (name: string) => picked.some(({ mentionedNickname }) => mentionedNickname.startsWith(name))
  const typed = [...content.matchAll(TYPED_MENTION)].flatMap(([, name = '']) => {
    const account = isPicked(name) ? undefined : findAccount(eq(accounts.nickname, name))
    return account ? { mentionedUserCode: account.userCode, mentionedNickname: name } : []
  })
  // The map keeps one entry for each user code; unknown and cancelled accounts then drop out.
  return [...new Map([...picked, ...typed].map((mention) => [mention.mentionedUserCode, mention])).values()].filter(
    ({ mentionedUserCode }) => accountOf(mentionedUserCode)?.cancelled === false,
  )
}
