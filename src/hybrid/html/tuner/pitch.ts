const HIGHEST = 1000
const LOWEST = 50
/** A minimum is the smallest value among so many neighbours on either side; anything less is noise. */
const REACH = 4
/** Two periods fit as well as one: the shortest wins unless a longer one is deeper by this share of the mean. */
const TIE = 0.02

/** A Hann window, which lets the overlaps of longer periods match less and less. */
const applyWindow = (buffer: Float32Array) =>
  buffer.map((sample, i) => sample * 0.5 * (1 - Math.cos((2 * Math.PI * i) / (buffer.length - 1))))

/** The average magnitude of the difference between a block and itself, one period later. */
function amdf(buffer: Float32Array, period: number) {
  const pairs = buffer.length - period
  let sum = 0
  for (let i = 0; i < pairs; i += 1) sum += Math.abs(buffer[i]! - buffer[i + period]!)
  return sum / pairs
}

/** The deepest local minimum. The ends of the range are none: a low tone resembles itself at any short distance. */
function findPeriod(windowed: Float32Array, sampleRate: number) {
  const first = Math.floor(sampleRate / HIGHEST) - REACH
  const last = Math.floor(sampleRate / LOWEST) + REACH
  const differences = Float64Array.from({ length: last - first + 1 }, (_, i) => amdf(windowed, first + i))
  const minima: { period: number; depth: number }[] = []
  for (let i = REACH; i < differences.length - REACH; i += 1) {
    const value = differences[i]!
    if (Math.min(...differences.subarray(i - REACH, i + REACH + 1)) < value) continue
    const betweenSamples = Math.abs(differences[i + 1]! - differences[i - 1]!) / 2
    minima.push({ period: first + i, depth: value - betweenSamples })
  }
  const mean = differences.reduce((sum, value) => sum + value) / differences.length
  const deepest = Math.min(...minima.map(({ depth }) => depth))
  return minima.find(({ depth }) => depth <= deepest + TIE * mean)?.period ?? NaN
}

/** The vertex of the parabola through the differences at a period and one reach before and after it. */
function parabolaInterpolation(buffer: Float32Array, period: number, reach: number) {
  const before = amdf(buffer, period - reach)
  const at = amdf(buffer, period)
  const after = amdf(buffer, period + reach)
  return period + (reach * (after - before)) / (2 * (2 * at - before - after))
}

/**
 * Finds the fraction of a sample on the flanks of the minimum, where noise weighs little, and again at two, four, eight
 * periods, where the same error counts for less. The plain block serves here: a window would move the minimum.
 */
function refinePeriod(buffer: Float32Array, bestPeriod: number) {
  const reach = Math.max(1, Math.round(bestPeriod / 24))
  let period = bestPeriod
  for (let times = 1; times * period <= buffer.length / 2; times *= 2) {
    period = parabolaInterpolation(buffer, Math.round(times * period), reach) / times
  }
  return period
}

/** The frequency of a block in Hz; no number for silence. */
export const pitchDetect = (buffer: Float32Array, sampleRate: number) =>
  sampleRate / refinePeriod(buffer, findPeriod(applyWindow(buffer), sampleRate))
