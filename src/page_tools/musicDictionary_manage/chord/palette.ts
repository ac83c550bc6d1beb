/** Colours by index, for the notes of a chord and the dots of the related chords. */
export const palette = [
  'var(--color-accent)',
  'var(--color-gold-dark)',
  'var(--color-success)',
  'var(--color-exam)',
  'var(--color-violet)',
  '#b8336f',
  '#0f7489',
]
