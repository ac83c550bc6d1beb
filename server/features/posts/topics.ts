import { topicTokensIn } from '@contract/posts/topicTokens'

/** One entry for each topic token of the text, whatever the order in which the topics were chosen. */
export function hashtagStrOf(content: string, chosen: { id: number; name: string }[]) {
  const ids = topicTokensIn(content).map((token) => chosen.find(({ name }) => name === token.name)?.id)
  return ids.some(Boolean) ? ids.join(',') : ''
}
