/*
 * Builds a tile as an SVG string, with the icon's body read from a Tabler set that loads at the
 * first call and is then kept.
 */
import { createRequire } from 'node:module'

interface IconSet {
  icons: Record<string, { body: string } | undefined>
}

const colours = ['#0055ff', '#c92d3c', '#f5a524', '#6c4af0', '#177a59']
let set: IconSet | undefined

/** An icon in its colour on a tint of the same colour. */
export function iconTile(icon: string, place = 0) {
  set ??= createRequire(import.meta.url)('@iconify-json/tabler/icons.json') as IconSet
  // The remainder wraps round the five colours: place 7 gives index 2, '#f5a524'.
  const colour = colours[place % colours.length]
  // An unknown icon leaves the tile blank instead of failing.
  const drawing = set.icons[icon]?.body ?? ''
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96" viewBox="0 0 48 48" color="${colour}">` +
    `<rect width="48" height="48" rx="12" fill="#fff"/><rect width="48" height="48" rx="12" fill="${colour}" opacity=".1"/>` +
    `<g transform="translate(12 12)">${drawing}</g></svg>`
  )
}
