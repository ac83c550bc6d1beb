/** Line drawings on a field of 24 by 24. */
const motifs = {
  lyre: 'M7 3c0 4-3 5-3 9a8 8 0 0 0 16 0c0-4-3-5-3-9M6 7h12M9.5 7v12M12 7v13M14.5 7v12',
  flute: 'M3.5 17.5l14-14 3 3-14 14zM8 16h.01M10.5 13.5h.01M13 11h.01M15.5 8.5h.01',
  xun: 'M12 3c4 0 7 5 7 10a7 7.5 0 0 1-14 0c0-5 3-10 7-10M12 7h.01M9 12h.01M15 12h.01M10 16h.01M14 16h.01',
  drum: 'M4 9a8 3 0 1 0 16 0a8 3 0 1 0-16 0M4 9v7a8 3 0 0 0 16 0V9M8 11.8v7M16 11.8v7M3 3l6 5M21 3l-6 5',
  chime: 'M2 4h20M5 4v3M12 4v3M19 4v3M3 13l1-6h2l1 6zM9.5 16l1.3-9h2.4l1.3 9zM17 13l1-6h2l1 6zM12 16v4',
  bell: 'M12 3v2M7 17l1.5-9a3.5 3.5 0 0 1 7 0L17 17zM5 17h14M12 17v3M12 21h.01',
  qin: 'M2 10c5-2 15-2 20 0v4c-5 2-15 2-20 0zM4 11.3h16M4 12.8h16M6 9v6M18 9v6',
  pipa: 'M12 2v7M10 3.5h4M10 5.5h4M12 9c-2 2.5-5 5-5 8.5a5 4.5 0 0 0 10 0c0-3.5-3-6-5-8.5M10 18.5h4M9.5 13h5',
  erhu: 'M11 2v14M11 4h3M11 7h3M8 16h6v5H8zM18 3c3 5 2 11-2 16M18 3L16 19',
  violin:
    'M12 2v11M10.5 3h3M12 8.5c-3 0-4.5 1.5-4.5 3.2 0 1.5 1 1.5 1 2.8S6.5 16 6.5 18c0 2.3 2.2 4 5.5 4s5.5-1.7 5.5-4c0-2-2-2.2-2-3.5s1-1.3 1-2.8c0-1.7-1.5-3.2-4.5-3.2M10 18h4',
  organ:
    'M3 21h18M4 21V11h3M7 21V7h3M10 21V3h4v18M14 7h3v14M17 11h3v10M5.5 17h.01M8.5 17h.01M12 17h.01M15.5 17h.01M18.5 17h.01',
  trumpet: 'M2 11h13l6-4v8l-6-4M6 11v3a3 3 0 0 0 3 3h3a3 3 0 0 0 3-3v-3M8.5 11V7M10.5 11V7M12.5 11V7',
  piano: 'M3 5h18v14H3zM3 9h18M7.5 9v10M12 9v10M16.5 9v10M7.5 9v5M6.5 9v5h2V9M11 9v5h2V9M15.5 9v5h2V9',
  score:
    'M2 6h20M2 10h20M2 14h20M2 18h20M9 17V6l7-2v11M9 17a2 1.7 0 1 1-4 0a2 1.7 0 1 1 4 0M16 15a2 1.7 0 1 1-4 0a2 1.7 0 1 1 4 0',
  theory: 'M3 19h18M3 19C7 5 10 5 12 12s5 7 9-7M3 5v14M7.5 19v-1.5M12 19v-1.5M16.5 19v-1.5',
  book: 'M12 6c-3-2-6-2-9-1v14c3-1 6-1 9 1 3-2 6-2 9-1V5c-3-1-6-1-9 1zM12 6v14M6 9h3M6 12h3M15 9h3M15 12h3',
  print: 'M6 3h9l4 4v14H6zM15 3v4h4M9 11h7M9 14h7M9 17h4',
  church:
    'M12 2v5M10 4h4M7 21V12l5-5 5 5v9M3 21v-6l4-2M21 21v-6l-4-2M2 21h20M10.5 21v-4a1.5 1.5 0 0 1 3 0v4M12 12.5h.01',
  school: 'M3 21h18M4 9l8-5 8 5zM6 9v9M10 9v9M14 9v9M18 9v9M4 18h16',
  choir:
    'M7 8a2 2 0 1 0 .01 0M17 8a2 2 0 1 0 .01 0M12 4a2 2 0 1 0 .01 0M3 20v-3a4 4 0 0 1 6-3.5M21 20v-3a4 4 0 0 0-6-3.5M8 20v-6a4 4 0 0 1 8 0v6',
  opera:
    'M2 3h20M3 3c0 8 0 12-1 18M21 3c0 8 0 12 1 18M3 3c3 1 4 6 1 11M21 3c-3 1-4 6-1 11M8 3c0 3-2 5-4 6M16 3c0 3 2 5 4 6M5 21h14M12 10a2 2 0 1 0 .01 0M9 21c0-4 1-6 3-6s3 2 3 6',
  masks:
    'M3 5c3 1.5 7 1.5 10 0 .5 6-1 11-5 12C4 16 2.5 11 3 5M6 9h1M9 9h1M6.5 12.5c1 1 2 1 3 0M14 8c2.5.8 5 .6 7-.4.5 6-1 11-5 12-1.5-.4-2.7-1.3-3.5-2.6M15 12h1M18.5 12h1M15.5 16c1-1 2-1 3 0',
  orchestra:
    'M12 21v-4M9 17l1.5-2h3l1.5 2zM7.4 12.1a1 1 0 1 0 .01 0M12.0 10.0a1 1 0 1 0 .01 0M16.6 12.1a1 1 0 1 0 .01 0M2.9 11.8a1 1 0 1 0 .01 0M6.6 7.6a1 1 0 1 0 .01 0M12.0 6.0a1 1 0 1 0 .01 0M17.4 7.6a1 1 0 1 0 .01 0M21.1 11.8a1 1 0 1 0 .01 0',
  electronic: 'M3 4h18v16H3zM7 8v4M12 8v4M17 8v4M6 9.5h2M11 11h2M16 9h2M7 16h.01M10.3 16h.01M13.7 16h.01M17 16h.01',
  waves: 'M2 8c3-4 5-4 7 0s4 4 6 0 4-4 7 0M2 13c3-4 5-4 7 0s4 4 6 0 4-4 7 0M2 18c3-4 5-4 7 0s4 4 6 0 4-4 7 0',
}

/**
 * Taken from the keys, so a new drawing extends the type by itself and a misspelled name fails to
 * compile. A name that arrives as plain text has to be checked first, since an unknown key would
 * write "undefined" into the path. Drawings are stroked and not filled; a dot is a stroke of
 * length .01, which its round caps make as wide as the line.
 */
export type Motif = keyof typeof motifs

/**
 * Dark tone first, light tone second. The position ties a period to its colours, so a change in
 * order or number recolours existing covers: period 9 takes entry 1 of eight, but would take entry
 * 0 of nine.
 */
const grounds: [string, string][] = [
  ['#8c6f56', '#c9a37c'],
  ['#3d5a80', '#7d9cc0'],
  ['#7a4a5d', '#c58a9a'],
  ['#8a5a2b', '#d9a45b'],
  ['#2f6f62', '#7fb8a4'],
  ['#5b4b8a', '#a08fd0'],
  ['#34495e', '#8aa1b5'],
  ['#9c4a3c', '#dd9378'],
]

/** A drawing in white over the lines of a staff, on a ground of its period. */
export function cover(motif: Motif, period: number) {
  // Periods past the end wrap round, so 8 looks like 0. A negative or broken number finds no pair,
  // and taking it apart would throw.
  const [deep, light] = grounds[period % grounds.length]!
  const staff = [0, 1, 2, 3, 4].map((line) => `M0 ${72 + line * 24}q60-14 120 0t120 0`).join('')
  // The root sets no fill and a white stroke for all that it holds, so the ground has to switch
  // the stroke off and name its own fill. The motif grows from 24 to 120 and moves in by 60, which
  // leaves 60 free on each side. Its stroke is scaled too: .9 becomes 4.5, against 2 for the staff
  // behind it.
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 240 240" width="240" height="240" fill="none" stroke="#fff" stroke-linecap="round" stroke-linejoin="round">` +
    `<linearGradient id="g" x2="1" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient>` +
    `<rect width="240" height="240" fill="url(#g)" stroke="none"/><path d="${staff}" opacity=".18" stroke-width="2"/>` +
    `<path transform="translate(60 60) scale(5)" stroke-width=".9" d="${motifs[motif]}"/></svg>`
  )
}
