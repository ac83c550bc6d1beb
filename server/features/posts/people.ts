import type { MentionEntry, Person } from '@contract/posts/interactions'
import { accountOf, iconOf } from '../../kernel/accounts'

export function personOf(userCode: string): Person {
  const { nickname, identity } = accountOf(userCode)!
  return { userCode, nickname, userIcon: iconOf(userCode), isSchoolAdmin: identity }
}

/** Each user once, and only those who exist. */
export const knownMentions = (mentions: MentionEntry[]) =>
  [...new Map(mentions.map((mention) => [mention.mentionedUserCode, mention])).values()].filter(
    ({ mentionedUserCode }) => accountOf(mentionedUserCode)?.cancelled === false,
  )
