/** Music in a few letters: `c4 eb4/8 r/4 c4+e4+g4/2. | fis` is told in notation/music.ts. */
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

/** A choice question as a teacher writes it. */
export interface Question {
  stem: string
  /** Texts, or music to be drawn. */
  options: (string | Score)[]
  /** The letters of the right options, such as "B" or "ACD". */
  answer: string
  level: 1 | 2 | 3 | 4 | 5
  why: string
  score?: Score
  sound?: Sound
}

/** Questions by knowledge point. */
export type Chapters = Record<string, Question[]>
