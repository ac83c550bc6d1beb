import type { MentionEntry, Person } from '@contract/posts/interactions'
import { accountOf, nameOf } from '../../kernel/accounts'
import { iconOf } from '../avatar/avatars'

export function personOf(userCode: string): Person {
  const { identity } = accountOf(userCode)!
  return { userCode, nickname: nameOf(userCode), userIcon: iconOf(userCode), isSchoolAdmin: identity }
}

/** Each user once, and only those who exist. */
export const knownMentions = (mentions: MentionEntry[]) =>
  [...new Map(mentions.map((mention) => [mention.mentionedUserCode, mention])).values()].filter(
    ({ mentionedUserCode }) => accountOf(mentionedUserCode)?.cancelled === false,
  )
