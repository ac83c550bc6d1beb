import type { WrongPoint } from '@contract/questions/mistakes'

const tokens = ['accent', 'exam', 'gold', 'success', 'violet'].map((name) => `var(--color-${name})`)
const colours = [...tokens, ...tokens.slice(0, 4).map((token) => `color-mix(in srgb, ${token} 50%, white)`)]

export interface WrongShare extends WrongPoint {
  count: number
  /** In percent. */
  percentage: string
  /** Only the first nine points have a colour. */
  colour?: string
}

/** Each knowledge point's share of all mistakes. */
export function wrongShares(points: WrongPoint[]): WrongShare[] {
  const counted = points.map((point) => ({ ...point, count: Number(point.totalRecords) || 0 }))
  const total = counted.reduce((sum, { count }) => sum + count, 0)
  return counted.map((point, index) => ({
    ...point,
    percentage: total ? ((point.count / total) * 100).toFixed(2) : '0',
    colour: colours[index],
  }))
}
