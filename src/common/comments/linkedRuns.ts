import type { MentionEntry } from '@contract/posts/interactions'
import { topicTokensIn } from '@contract/posts/topicTokens'
import { anyName, NAME } from './tokens'

/** A piece of a published text. `id` is a topic's id, or a mentioned user's code where the record tells it. */
export interface LinkedRun {
  text: string
  mark?: 'mention' | 'topic'
  id?: string
}

interface Written {
  content?: string | null
  aiyList?: MentionEntry[] | null
}

/** `otherName` is the pattern of a name that the mention list lacks. */
function mentionRuns({ content, aiyList }: Written, otherName: string) {
  const codes = new Map(aiyList?.map((mention) => [mention.mentionedNickname, mention.mentionedUserCode]))
  return (content ?? '')
    .split(new RegExp(`@(${anyName([...codes.keys()], otherName)})`))
    .map((piece, index): LinkedRun =>
      index % 2 ? { text: `@${piece}`, mark: 'mention', id: codes.get(piece) } : { text: piece },
    )
    .filter((run) => run.text)
}

/** Topics are paired by position with the ids in `hashtagStr`; one without an id is plain text. */
export function postRuns({ content, aiyList, hashtagStr }: Written & { hashtagStr?: string | null }) {
  const text = content ?? ''
  const ids = hashtagStr?.split(',') ?? []
  const between = (from: number, to?: number) => mentionRuns({ content: text.slice(from, to), aiyList }, NAME)
  const runs: LinkedRun[] = []
  let position = 0
  topicTokensIn(text).forEach(({ start, end }, place) => {
    if (!ids[place]) return
    runs.push(...between(position, start), { text: text.slice(start, end), mark: 'topic', id: ids[place] })
    position = end
  })
  return [...runs, ...between(position)]
}

/** In a comment a name runs up to the next blank, in a post only up to the first sign. */
export const commentRuns = (comment: Written) => mentionRuns(comment, '[^\\s@]+')
