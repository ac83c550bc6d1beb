/** "#name#". The lookahead keeps a sharp sign, as in "F#小调#练琴# ", from taking the first sign of a topic. */
const TOPIC_TOKEN = /#([^#\s]+)#(?![^#\s]+#(?:\s|$))/g

export const MAX_TOPIC_LENGTH = 20

/** What looks like a topic in a text, in order. A post's `hashtagStr` has one entry for each, empty where it is none. */
export const topicTokensIn = (content: string) =>
  [...content.matchAll(TOPIC_TOKEN)].map(({ 0: token, 1: name, index }) => ({
    name: name!,
    start: index,
    end: index + token.length,
  }))
