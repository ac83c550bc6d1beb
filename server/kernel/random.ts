/**
 * Draws at random: one element, undefined from an empty list, or a shuffled copy.
 */
export const pick = <T>(list: readonly T[]) => list[Math.floor(Math.random() * list.length)]!

export function shuffled<T>(list: T[]) {
  const cards = [...list]
  for (let last = cards.length - 1; last > 0; last--) {
    // May equal `last`, so a card can stay in place.
    const place = Math.floor(Math.random() * (last + 1))
    ;[cards[last], cards[place]] = [cards[place]!, cards[last]!]
  }
  return cards
}
