/*
 * Answers a question about music from prepared texts, without a language model. The names of terms
 * and past events are gathered once on loading. answerTo then tries the prepared topics, history,
 * terms, a greeting and lastly a refusal, and the first that matches wins.
 */
import { terms } from '@contract/music/terms'
import { history } from '../music/content/history'
import { cannotSee, greeting, refusal, topics } from './answers'

/** Names that a question may mention: "Allegro 快板" is known by either half. */
const namesOf = (title: string) => title.split(' ').filter((name) => name.length > 1)

/**
 * The longer name comes first, so that find does not stop at a shorter name contained in it.
 */
const longestFirst = (a: { name: string }, b: { name: string }) => b.name.length - a.name.length

const entries = terms
  .flatMap((term) => namesOf(term.title).map((name) => ({ name: name.toLowerCase(), term })))
  .sort(longestFirst)

/** Works by their title, and what the full texts call by name. */
const events = history
  .flatMap((event) => {
    const names = `${event.title}${event.text ?? ''}`.matchAll(/[《【]([^》】]{2,})[》】]/g)
    return Array.from(names, ([, name]) => ({ name: name!, event }))
  })
  .sort(longestFirst)

const year = (value: number) => (value < 0 ? `公元前${-value}` : value)

function aboutHistory(question: string) {
  // Compares with the question as typed, since event names keep their capitals, unlike the
  // lowercased names of terms.
  const found = events.find(({ name }) => question.includes(name))?.event
  return (
    found && `${found.title}（${year(found.year)}年）\n\n${(found.text ?? found.description).replace(/[【】]/g, '')}`
  )
}

function aboutTerm(question: string) {
  const found = entries.find(({ name }) => question.includes(name))?.term
  if (!found) return undefined
  // Up to three other terms that share the first tag, in dictionary order.
  const related = terms.filter(({ id, tags }) => id !== found.id && tags?.[0] === found.tags?.[0]).slice(0, 3)
  const more = related.length ? `\n\n还可以了解：${related.map(({ title }) => title).join('、')}。` : ''
  return `${found.title}：${found.brief}${more}`
}

/** A friendly answer from the dictionary and the music history. */
export function answerTo(question: string, hasPicture = false) {
  if (hasPicture) return cannotSee
  const asked = question.toLowerCase()
  return (
    topics.find(({ asks }) => asks.test(asked))?.answer ??
    aboutHistory(question) ??
    aboutTerm(asked) ??
    (/你好|您好|hello|hi\b|你是谁/.test(asked) ? greeting : refusal)
  )
}
