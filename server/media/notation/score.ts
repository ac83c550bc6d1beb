/** Music in a few letters: `c4 eb4/8 r/4 c4+e4+g4/2. | fis` is told in music.ts. */
export interface Score {
  notes: string
  clef?: 'treble' | 'bass' | 'alto' | 'tenor'
  /** Sharps above zero, flats below. */
  key?: number
  time?: string
}

export interface Sound {
  notes: string
  bpm?: number
  /** How often a student may listen. */
  plays?: number
  /** The reference tone a1 comes first. */
  tuned?: boolean
  /** A bar is counted in before the music. */
  time?: string
}
