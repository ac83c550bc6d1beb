const MAX_FREQUENCY = 1000
const MIN_FREQUENCY = 50
/** A local minimum must be the smallest value within this many samples on either side. */
const NEIGHBOURS = 4
/** Multiples of the period match too: the shortest wins unless a longer one is deeper by this fraction of the mean. */
const TIE_TOLERANCE = 0.02
/** The fundamentals, in Hz, that the window can hide. Beyond them, mains hum or a ringing neighbour would pass for one. */
const LOW_STRINGS = { from: 60, to: 140 }
/** A low string must leave at most this fraction of the winner's difference… */
const LOW_STRING_RATIO = 0.4
/** …and gain this fraction of the level: more from further down, where the guitar's low E rings under its B. */
const LOW_STRING_GAIN = { octave: 0.12, further: 0.45 }

interface Minimum {
  period: number
  depth: number
}

/** A Hann window, which penalises longer periods. */
const applyWindow = (buffer: Float32Array) =>
  buffer.map((sample, i) => sample * 0.5 * (1 - Math.cos((2 * Math.PI * i) / (buffer.length - 1))))

/** The average magnitude of the difference between a block and itself, one period later. */
function amdf(buffer: Float32Array, period: number) {
  const pairs = buffer.length - period
  let sum = 0
  for (let i = 0; i < pairs; i += 1) sum += Math.abs(buffer[i]! - buffer[i + period]!)
  return sum / pairs
}

/**
 * The local minima, each with its depth as a fraction of the mean difference. The ends of the range don't count: a low
 * tone matches itself at any short lag.
 */
function findMinima(windowed: Float32Array, sampleRate: number) {
  const first = Math.floor(sampleRate / MAX_FREQUENCY) - NEIGHBOURS
  const last = Math.floor(sampleRate / MIN_FREQUENCY) + NEIGHBOURS
  const differences = Float64Array.from({ length: last - first + 1 }, (_, i) => amdf(windowed, first + i))
  const mean = differences.reduce((sum, value) => sum + value) / differences.length
  const minima: Minimum[] = []
  for (let i = NEIGHBOURS; i < differences.length - NEIGHBOURS; i += 1) {
    const value = differences[i]!
    if (Math.min(...differences.subarray(i - NEIGHBOURS, i + NEIGHBOURS + 1)) < value) continue
    const betweenSamples = Math.abs(differences[i + 1]! - differences[i - 1]!) / 2
    minima.push({ period: first + i, depth: (value - betweenSamples) / mean })
  }
  return minima
}

function deepestPeriod(minima: Minimum[]) {
  const deepest = Math.min(...minima.map(({ depth }) => depth))
  return minima.find(({ depth }) => depth <= deepest + TIE_TOLERANCE)?.period ?? NaN
}

/** The vertex of the parabola through the differences at `period` and `period` ± `reach`. */
function parabolaInterpolation(buffer: Float32Array, period: number, reach: number) {
  const before = amdf(buffer, period - reach)
  const at = amdf(buffer, period)
  const after = amdf(buffer, period + reach)
  return period + (reach * (after - before)) / (2 * (2 * at - before - after))
}

/**
 * Refines the period to a fraction of a sample by interpolation, then repeats at 2, 4, 8… periods to reduce the
 * relative error. Uses the raw block, because a window would shift the minimum.
 */
function refinePeriod(buffer: Float32Array, bestPeriod: number) {
  const reach = Math.max(1, Math.round(bestPeriod / 24))
  let period = bestPeriod
  for (let times = 1; times * period <= buffer.length / 2; times *= 2) {
    const lag = Math.round(times * period)
    const vertex = parabolaInterpolation(buffer, lag, reach)
    // Vibrato or an attack has blurred the minimum.
    if (Math.abs(vertex - lag) > reach) break
    period = vertex / times
  }
  return period
}

/**
 * As a low string decays, an overtone can outlast the fundamental, and the window then favours the overtone's short
 * period. The raw block still repeats far better after the long one.
 */
function isOvertone(buffer: Float32Array, period: number, lowPeriod: number) {
  const level = buffer.reduce((sum, sample) => sum + Math.abs(sample), 0) / buffer.length
  const [short, long] = [amdf(buffer, Math.round(period)), amdf(buffer, Math.round(lowPeriod))]
  const gain = Math.round(lowPeriod / period) === 2 ? LOW_STRING_GAIN.octave : LOW_STRING_GAIN.further
  return long < LOW_STRING_RATIO * short && short - long > gain * level
}

/** The frequency of a block in Hz; NaN for silence. */
export function pitchDetect(buffer: Float32Array, sampleRate: number) {
  const minima = findMinima(applyWindow(buffer), sampleRate)
  const best = refinePeriod(buffer, deepestPeriod(minima))
  const isLowString = ({ period }: Minimum) =>
    period > 1.5 * best && period >= sampleRate / LOW_STRINGS.to && period <= sampleRate / LOW_STRINGS.from
  const low = refinePeriod(buffer, deepestPeriod(minima.filter(isLowString)))
  return sampleRate / (low && isOvertone(buffer, best, low) ? low : best)
}
