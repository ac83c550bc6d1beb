import type { WrongPoint } from '@/interface/questions/mistakes'

const colours = ['#2CAFFE', '#6B8ABC', '#544FC5', '#D568FB', '#02E272', '#30E0CA', '#FE6A35', '#FA4B42', '#FEB56A']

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
