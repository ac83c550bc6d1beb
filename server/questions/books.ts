import type { Account } from '../kernel/accounts'
import { text, type Fields } from '../kernel/endpoint'
import { perUser } from '../kernel/state'
import type { Plate } from './bank'
import { emptyBook } from './studyBook'

export const books = perUser('studyBook', emptyBook)
export const bookOf = (user: Account) => books.of(user.userCode)

/** The plate that a request names; without one it is music theory. */
export const plateOf = (fields: Fields): Plate => ({
  bigCategoryID: text(fields.bigCategoryID) || '1',
  sectionID: text(fields.sectionID) || '3',
})

/** A school's bank is open to the school's own people. */
export const isOwnSchool = (user: Account, schoolID: unknown) =>
  user.schoolList.some((school) => school.schoolID === text(schoolID))

export function shuffled<T>(list: T[]) {
  const cards = [...list]
  for (let last = cards.length - 1; last > 0; last--) {
    const place = Math.floor(Math.random() * (last + 1))
    ;[cards[last], cards[place]] = [cards[place]!, cards[last]!]
  }
  return cards
}
