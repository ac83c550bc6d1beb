/** The total score that completes each dan. */
const THRESHOLDS = [20, 50, 90, 140, 200, 280, 380, 500, 650, 1000]

export const POINTS = { win: 5, loss: -3 }

interface Standing {
  myLevel: string
  myScore: number
  maxScore: number
}

const inDan = (dan: number, myScore: number): Standing => ({
  myLevel: String(dan),
  myScore,
  maxScore: THRESHOLDS[dan - 1]!,
})

export const standingAt = (score: number) =>
  inDan(THRESHOLDS.findIndex((threshold) => score < threshold) + 1 || THRESHOLDS.length, score)

/** A match moves a player by one dan at most, and never below 0 points. */
export function standingAfter({ myLevel, myScore, maxScore }: Standing, isWin: boolean): Standing {
  const dan = Number(myLevel)
  const score = Math.max(0, myScore + (isWin ? POINTS.win : POINTS.loss))
  if (isWin && score >= maxScore && dan < THRESHOLDS.length) return inDan(dan + 1, score)
  if (!isWin && score < (THRESHOLDS[dan - 2] ?? 0)) return inDan(dan - 1, score)
  return { myLevel, myScore: score, maxScore }
}
