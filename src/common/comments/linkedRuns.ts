import { anyName, NAME } from './tokens'

interface Mention {
  mentionedUserCode: string
  mentionedNickname: string
}

/** A piece of a published text. `id` is a mentioned user's code or a topic's id, where the record tells it. */
export interface LinkedRun {
  text: string
  mark?: 'mention' | 'topic'
  id?: string
}

/** `pattern` has one group, so that every second piece is a match. */
function split(text: string, pattern: string, mentions: Mention[], topicIds: string[] = []) {
  return text
    .split(new RegExp(`(${pattern})`))
    .map((piece, index): LinkedRun => {
      if (index % 2 === 0) return { text: piece }
      if (piece.startsWith('#')) return { text: piece, mark: 'topic', id: topicIds.shift() }
      const mention = mentions.find(({ mentionedNickname }) => mentionedNickname === piece.slice(1))
      return { text: piece, mark: 'mention', id: mention?.mentionedUserCode }
    })
    .filter((run) => run.text)
}

interface Written {
  content?: string | null
  aiyList?: Mention[] | null
}

const mentionPattern = (mentions: Mention[], other: string) =>
  `@(?:${anyName(
    mentions.map((mention) => mention.mentionedNickname),
    other,
  )})`

/** A post's topics are paired by position with the ids in `hashtagStr`. */
export function postRuns({ content, aiyList, hashtagStr }: Written & { hashtagStr?: string | null }) {
  const mentions = aiyList ?? []
  return split(content ?? '', `${mentionPattern(mentions, NAME)}|#[^#\\n]+#`, mentions, hashtagStr?.split(','))
}

/** In a comment a name runs up to the next blank. */
export const commentRuns = ({ content, aiyList }: Written) =>
  split(content ?? '', mentionPattern(aiyList ?? [], '[^\\s@]+'), aiyList ?? [])

/** In a notice a name ends at the first sign. */
export const noticeRuns = ({ content }: Written) => split(content ?? '', `@${NAME}`, [])
